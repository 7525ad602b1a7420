// Bloom, grade and vignette, on the way to the size in which the picture is shown.
in vec2 at;
out vec4 result;
uniform sampler2D picture, bloom;
uniform vec2 pixel;
uniform float vignette;

void main()
{
    vec4 s = (texture(picture, at + pixel * vec2(-.25, -.25)) + texture(picture, at + pixel * vec2(.25, -.25))
        + texture(picture, at + pixel * vec2(-.25, .25)) + texture(picture, at + pixel * vec2(.25, .25))) / 4;
    vec3 c = 1 - (1 - s.rgb) * (1 - .46 * texture(bloom, at).rgb);
    float luma = dot(c, vec3(.3, .55, .15));
    c += mix(vec3(-.012, -.004, .022), vec3(.018, .004, -.016), smoothstep(.15, .75, luma)) * s.a;
    c = mix(c, smoothstep(-.02, 1.02, c), .35 * s.a);
    float dark = vignette * clamp(.85 * (1.75 * distance(at, vec2(.5, .52)) - .62), 0, .62);
    c = mix(c, vec3(20, 8, 30) / 255 * s.a, 1 - (1 - dark) * (1 - dark));
    result = vec4(max(c, 0), s.a);
}
