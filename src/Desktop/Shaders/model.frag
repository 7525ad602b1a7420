// Painted figurines: two soft steps of key light, a rim from behind, a hint of metal and of warm skin.
#include light.glsl
#include shadow.glsl

in vec3 worldPosition, worldNormal, bindPosition, bindNormal;
in vec4 vertexColor, vertexMaterial;
in vec2 vertexCoordinate;
out vec4 result;

uniform sampler2D detailTile, picture;
uniform float rimStrength, flash, grey, wet;
uniform int facing;

#ifdef RELIEF
uniform vec3 tone0, tone1, tone2, tone3, tone4, reliefRim, reliefRimDir;
uniform vec2 raised;

// One metal in five tones, with fire on the edges to the right.
vec3 relief(vec3 c, vec3 n, float away)
{
    float q = dot(c, vec3(.34, .50, .16)) * raised.x + raised.y;
    vec3 metal = mix(tone0, tone1, smoothstep(.125, .195, q));
    metal = mix(metal, tone2, smoothstep(.305, .375, q));
    metal = mix(metal, tone3, smoothstep(.505, .575, q));
    metal = mix(metal, tone4, smoothstep(.745, .815, q));
    float edge = smoothstep(.53, .59, away) * smoothstep(.19, .25, dot(n, reliefRimDir));
    return mix(mix(c, metal, .85), reliefRim, .95 * edge);
}
#endif

vec3 albedo()
{
#ifdef PICTURE
    vec3 c = vertexColor.rgb * texture(picture, vertexCoordinate).rgb;
#else
    vec3 c = vertexColor.rgb;
#if QUALITY > 0
    // The tile projected along the three axes of the bind position.
    vec3 at = bindPosition * 2.3, w = bindNormal * bindNormal;
    vec3 tile = (texture(detailTile, at.zy).rgb * w.x + texture(detailTile, at.xz).rgb * w.y + texture(detailTile, at.xy).rgb * w.z)
        / (w.x + w.y + w.z + 1e-4);
#ifdef SCENERY
    float detail = 1.25 * mix(tile.r, tile.b, .55) - .12;
#else
    float detail = vertexMaterial.z > .4 ? .5 : vertexMaterial.x > .3 ? tile.g : mix(tile.r, mix(.5, tile.b, .5), vertexMaterial.w);
#endif
    c *= .74 + .52 * detail;
#endif
#endif
    return c * c;
}

void main()
{
    vec3 a = albedo();
#ifdef INK
    result = vec4(throughAir(tone(.10 * a + vec3(.010, .006, .016)), worldPosition), 1);
#else
    float metal = vertexMaterial.x, gloss = vertexMaterial.y, glow = vertexMaterial.z, skin = vertexMaterial.w;
    vec3 n = normalize(worldNormal), v = normalize(eye - worldPosition);
    if (facing != 0 && gl_FrontFacing != (facing > 0))
        n = -n;
#ifdef PICTURE
    float open = 1;
#else
    float open = vertexCoordinate.x;
#endif
    float lit = keyLightAt(worldPosition, n), toKey = dot(n, keyDir);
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
#ifndef FLOOR
    c = mix(c, 1.6 * vec3(1, .9, .7), flash * (.35 + .65 * away));
#endif
    c = tone(c);
    c = mix(c, vec3(dot(c, vec3(.3, .55, .15))), grey);
#ifdef RELIEF
    c = relief(c, n, away);
#endif
    c = throughAir(c, worldPosition);
#ifdef MIRRORED
    c *= 1 - .45 * clamp(.6 * worldPosition.y, 0, 1);
#endif
    float alpha = 1;
#ifdef FLOOR
    float dull = 1 - wet * (.16 + .84 * pow(1 - max(v.y, 0), 3)) * (.45 + .9 * a.g);
#if QUALITY == 0
    // Nothing is drawn below the floor: it mirrors the air instead.
    c = mix(fog, c, mix(1, dull, .6));
#else
    alpha *= dull;
#endif
#endif
    result = vec4(c * alpha, alpha);
#endif
}
