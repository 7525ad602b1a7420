// The light of a stage. Colours are linear until tone().
uniform vec3 keyDir, key, sky, ground, rimDir, rim, fog;
uniform float fogDensity, fogStart, exposure, saturation;
uniform vec3 eye, sceneryShade;

vec3 tone(vec3 c)
{
    c = 1 - exp(-exposure * c);
    c = max(mix(vec3(dot(c, vec3(.3, .55, .15))), c, saturation), 0);
    c = sqrt(c);
    return mix(c, c * c * (3 - 2 * c), .30);
}

// The share of the light from a point that passes through the fog.
float clearness(vec3 p)
{
    float way = max(distance(eye, p) - fogStart, 0);
    return exp(-way * fogDensity * exp(-.04 * max(p.y, 0)));
}

vec3 throughAir(vec3 c, vec3 p) { return mix(fog, c, clearness(p)); }

// Darkens the scenery behind the fighters, up to the height of their heads in the picture. The sky above keeps its colours.
vec3 shadeAt(vec3 p) { return mix(sceneryShade, vec3(1), smoothstep(.11, .27, normalize(p - eye).y)); }
