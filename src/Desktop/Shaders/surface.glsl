// The lighting of a surface: two soft steps of key light, a rim light from behind, reflections on metal, and warm skin.
#include light.glsl
#include glow.glsl
uniform float rimStrength, rimBrightness, brightness, flash, grey, wet;
uniform vec4 sideColor;

// "a" is the surface's colour, squared; "open" how much ambient light reaches it; "lit" how much of the key light.
// The result is linear in "a" and in "lit".
vec3 surfaceLight(vec3 a, vec4 material, vec3 n, vec3 v, float open, float lit)
{
    float metal = material.x, gloss = material.y, glow = material.z, skin = material.w;
    float toKey = dot(n, keyDir);
    float steps = lit * (.6 * smoothstep(-.04, .20, toKey) + .4 * smoothstep(.36, .64, toKey));
    vec3 c = mix(ground, sky, n.y * .5 + .5) + key * steps;
#ifndef FLOOR
    if (skin > 0)
    {
        float band = smoothstep(-.30, .02, toKey) * (1 - smoothstep(.06, .34, toKey));
        c += skin * band * (.35 + .65 * lit) * vec3(.34, .07, .035) * .33 * (key.r + key.g + key.b);
    }
#endif
    c *= a;
    if (metal > .05)
    {
        vec3 r = reflect(-v, n);
        vec3 around = mix(.7 * ground, 1.5 * sky, smoothstep(-.25, .35, r.y))
            + 1.5 * fog * fog * smoothstep(-.10, .10, r.y) * (1 - smoothstep(.18, .55, r.y))
            + .55 * key * smoothstep(.55, .80, dot(r, keyDir)) * lit;
        c = mix(c, .4 * c + 1.08 * a * around, metal);
    }
    float shine = smoothstep(.20, .65, pow(max(dot(n, normalize(v + keyDir)), 0), mix(10, 80, gloss))) * gloss * lit;
    c += key * shine * mix(vec3(.10), 1.2 * a + .08, metal);

    float away = 1 - max(dot(n, v), 0);
    c += rim * smoothstep(.46, .80, away) * smoothstep(-.30, .45, dot(n, rimDir)) * smoothstep(.50, .92, open)
        * (.75 * a + .22) * rimStrength;
#ifdef SCENERY
    vec3 low = normalize(v + normalize(rimDir * vec3(.4, .26, 1)));
    c += 1.6 * rim * gloss * pow(max(dot(n, low), 0), 18) * (2.2 * a + .05);
#endif
    c += 2.6 * a * glow;
#ifndef SCENERY
    // A fighter with a side colour also gets light from the front, and that colour on all edges.
    c += sideColor.a * (a * (1 - away) * (1.15 - a) + sideColor.rgb * smoothstep(.42, .80, away) * open * (1.2 * a + .8));
    c += rimBrightness * pow(away, 1.7) * smoothstep(.25, .70, away) * open * vec3(2.2, 1.2, .45) * (.8 * a + .35);
#endif
#ifndef FLOOR
    c = mix(c, 1.6 * vec3(1, .9, .7), flash * (.35 + .65 * away));
#endif
    return c;
}

vec3 finish(vec3 c)
{
    c = tone(c) * brightness;
    return mix(c, vec3(dot(c, vec3(.3, .55, .15))), grey);
}

#ifdef FLOOR
// The share of the reflection in the colour of a wet floor.
float mirrored(vec3 v) { return wet * (.16 + .84 * pow(1 - max(v.y, 0), 3)); }
#endif
