// The glow of a buff or a move. It is added to the finished colour, so that it keeps its hue in front of a bright sky.
uniform vec4 glowColor;  // colour, strength
uniform vec4 glowShape;  // fill, rim power, rim brightness, phase
uniform vec3 glowAxis;
uniform vec4 silhouette;

vec3 glowing(vec3 c, vec3 p, vec3 n, vec3 v)
{
    if (silhouette.a > 0)
        return silhouette.rgb;
    if (glowColor.a <= 0)
        return c;
    float band = .5 + .5 * sin(6.2832 * (dot(p, glowAxis) - glowShape.w));
    float edge = glowShape.z * pow(1.001 - min(abs(dot(n, v)), 1), glowShape.y);
    // Bright surfaces glow in a paler form of the colour, dark ones keep it, so that the shape under the glow stays visible.
    float brightness = dot(c, vec3(.3, .55, .15));
    vec3 pale = 1.2 * pow(max(glowColor.rgb, .02), vec3(.25));
    vec3 light = mix(glowColor.rgb * (.28 + 1.5 * brightness), pale, .8 * smoothstep(.45, 1., brightness + .3 * edge)) + .18 * band * band * band;
    return mix(c, light, glowColor.a * clamp(glowShape.x * (.45 + .55 * band) + edge, 0, 1));
}
