layout(location = 0) in vec3 position;
layout(location = 1) in vec2 coordinate;
layout(location = 2) in vec4 color;
uniform mat4 camera;
out vec2 at;
out vec4 tint;

void main()
{
    at = coordinate;
    tint = color;
    gl_Position = vec4(position, 1) * camera;
}
