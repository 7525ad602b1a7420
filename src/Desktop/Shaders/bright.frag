// Keeps the parts that are bright enough for the bloom.
in vec2 at;
out vec4 result;
uniform sampler2D picture;

void main()
{
    vec3 c = texture(picture, at).rgb;
    result = vec4(c * smoothstep(.80, 1, max(c.r, max(c.g, c.b))) * smoothstep(.55, .95, dot(c, vec3(.35, .5, .15))), 1);
}
