// Anti-aliasing, bloom, colour grading and vignette, while the picture is scaled to its final size.
in vec2 at;
out vec4 result;
uniform sampler2D picture, bloom;
uniform vec2 pixel;
uniform float vignette, eyelids;

// Blurs along an edge, not across it: this smooths jagged edges and keeps lines sharp.
vec4 smoothed()
{
    vec4 a = texture(picture, at + pixel * vec2(-.6, -.6)), b = texture(picture, at + pixel * vec2(.6, -.6)),
        c = texture(picture, at + pixel * vec2(-.6, .6)), d = texture(picture, at + pixel * vec2(.6, .6));
    const vec3 light = vec3(.3, .55, .15);
    vec2 across = vec2(dot(b.rgb + d.rgb - a.rgb - c.rgb, light), dot(c.rgb + d.rgb - a.rgb - b.rgb, light));
    float edge = length(across);
    vec4 here = mix(texture(picture, at), (a + b + c + d) / 4, .5);
    if (edge < .10)
        return here;
    vec2 along = pixel * vec2(-across.y, across.x) / edge;
    vec4 line = (texture(picture, at + .7 * along) + texture(picture, at - .7 * along)
        + texture(picture, at + 1.9 * along) + texture(picture, at - 1.9 * along)) / 4;
    return mix(here, line, smoothstep(.10, .35, edge));
}

void main()
{
    vec4 s = smoothed();
    vec3 c = 1 - (1 - s.rgb) * (1 - .46 * texture(bloom, at).rgb);
    float luma = dot(c, vec3(.3, .55, .15));
    c += mix(vec3(-.012, -.004, .022), vec3(.018, .004, -.016), smoothstep(.15, .75, luma)) * s.a;
    c = mix(c, smoothstep(-.02, 1.02, c), .35 * s.a);
    float dark = vignette * clamp(.85 * (1.75 * distance(at, vec2(.5, .52)) - .62), 0, .62);
    c = mix(c, vec3(20, 8, 30) / 255 * s.a, 1 - (1 - dark) * (1 - dark));
    if (eyelids > 0)
    {
        // The opening is widest in the middle, and the colours fade as it narrows.
        float x = 2 * at.x - 1, opening = 1.7 * (1 - eyelids) * (1 - .45 * x * x);
        c = mix(c, vec3(luma), .7 * eyelids) * (1 - smoothstep(opening - .3, opening, abs(2 * at.y - 1)));
    }
    result = vec4(max(c, 0), s.a);
}
