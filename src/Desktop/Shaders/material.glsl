// The inputs of every material of the interface: its picture, the position in the rectangle, and the time.
// The material's own values are always vec4.
in vec2 at;
in vec4 tint;
in float grey;
out vec4 result;
uniform sampler2D picture;
uniform vec4 box;
uniform float time;

// The position from 0 to 1 from the rectangle's upper left corner, without the margins of the texture.
vec2 inBox() { return (at - box.xy) / (box.zw - box.xy); }

void finish(vec4 c)
{
    c *= tint;
    result = vec4(mix(c.rgb, vec3(dot(c.rgb, vec3(.3, .59, .11))), grey), c.a);
}
