// A painted picture on the screen. Colours are multiplied by alpha.
in vec2 at;
in vec4 tint;
in float grey;
out vec4 result;
uniform sampler2D picture;

void main()
{
    vec4 c = texture(picture, at) * tint;
    result = vec4(mix(c.rgb, vec3(dot(c.rgb, vec3(.3, .59, .11))), grey), c.a);
}
