// The fighter to the left of the slanting fire on the versus screen. "shift" is how far this half still has to slide in.
in vec2 at;
in vec4 tint;
out vec4 result;
uniform sampler2D picture;
uniform vec2 window;
uniform vec4 shift;

void main()
{
    vec2 place = gl_FragCoord.xy / window;
    float left = mix(.415, .579, place.y) - (place.x - shift.x);
    result = texture(picture, at) * tint * clamp(left * window.x, 0., 1.);
}
