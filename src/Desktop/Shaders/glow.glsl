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
    vec3 light = glowColor.rgb * (.75 + .5 * dot(c, vec3(.3, .55, .15))) + .18 * band * band * band;
    return mix(c, light, glowColor.a * clamp(glowShape.x * (.45 + .55 * band) + edge, 0, 1));
}
