layout(location = 0) in vec2 position;
layout(location = 1) in vec2 coordinate;
layout(location = 2) in vec4 color;
layout(location = 3) in float greyness;
uniform vec2 window;
out vec2 at;
out vec4 tint;
out float grey;

void main()
{
    at = coordinate;
    tint = color;
    grey = greyness;
    gl_Position = vec4(position / window * vec2(2, -2) + vec2(-1, 1), 0, 1);
}
