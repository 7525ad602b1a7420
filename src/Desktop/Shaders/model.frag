// A surface lit for each pixel.
#include surface.glsl
#include shadow.glsl

in vec3 worldPosition, worldNormal, bindPosition, bindNormal;
in vec4 vertexColor, vertexMaterial;
in vec2 vertexCoordinate;
out vec4 result;

uniform sampler2D detailTile, picture;
uniform int facing;

#ifdef RELIEF
uniform vec3 tone0, tone1, tone2, tone3, tone4, reliefRim, reliefRimDir;
uniform vec2 raised;

// A relief of one metal in five tones, with a fiery light on the right edges.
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

#ifdef SCENERY
uniform vec3 fakePlaces[4], fakeColors[4];

// The light of fires and lamps.
vec3 fakeLight(vec3 n)
{
    vec3 sum = vec3(0);
    for (int i = 0; i < 4; i++)
    {
        vec3 way = fakePlaces[i] - worldPosition;
        float squared = dot(way, way) + .01;
        sum += fakeColors[i] * max(.3 + .7 * dot(n, way) * inversesqrt(squared), 0) / (1 + .45 * squared);
    }
    return sum;
}
#endif

vec3 albedo()
{
#ifdef PICTURE
    vec3 c = vertexColor.rgb * texture(picture, vertexCoordinate).rgb;
#else
    vec3 c = vertexColor.rgb;
#if QUALITY > 0
    // The detail texture, projected along the three axes of the bind position.
    vec3 at = bindPosition * 2.3, w = bindNormal * bindNormal;
    vec3 tile = (texture(detailTile, at.zy).rgb * w.x + texture(detailTile, at.xz).rgb * w.y + texture(detailTile, at.xy).rgb * w.z)
        / (w.x + w.y + w.z + 1e-4);
#ifdef SCENERY
    float detail = 1.25 * mix(tile.r, tile.b, .55) - .12;
#else
    float detail = vertexMaterial.z > .4 ? .5 : vertexMaterial.x > .3 ? tile.g : mix(tile.r, mix(.5, tile.b, .12), vertexMaterial.w);
#endif
    c *= .74 + .52 * detail;
#endif
#endif
    return c * c;
}

void main()
{
    vec3 a = albedo(), n = normalize(worldNormal), v = normalize(eye - worldPosition);
    if (facing != 0 && gl_FrontFacing != (facing > 0))
        n = -n;
#ifdef PICTURE
    float open = 1;
#else
    float open = vertexCoordinate.x;
#endif
    vec3 c = surfaceLight(a, vertexMaterial, n, v, open, keyLightAt(inShadowMap(worldPosition, n)));
#ifdef SCENERY
    c = finish(c + a * fakeLight(n));
#else
    c = glowing(finish(c), worldPosition, n, v);
#endif
#ifdef RELIEF
    c = relief(c, n, 1 - max(dot(n, v), 0));
#endif
    c = throughAir(c, worldPosition);
#ifdef SCENERY
    c *= shadeAt(worldPosition);
#endif
#ifdef MIRRORED
    c *= 1 - .45 * clamp(.6 * worldPosition.y, 0, 1);
#endif
    float alpha = 1;
#ifdef FLOOR
    alpha -= mirrored(v) * (.45 + .9 * a.g);
#endif
    result = vec4(c * alpha, alpha);
}
