// Transforms every mesh of a stage, with skinning if it has a skeleton.
#if defined(INK) || defined(VERTEX_LIT)
#include surface.glsl
#else
uniform vec3 eye;
#endif
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec4 color;
layout(location = 3) in vec4 boneIds;
layout(location = 4) in vec4 material;
layout(location = 5) in vec4 weights;
layout(location = 6) in vec2 coordinate;

uniform mat4 place, camera, bones[32];
uniform int hasBones;
uniform vec2 wave;

#ifdef INK
uniform float inkScale;
out vec3 inkColor;
#elif defined(VERTEX_LIT)
uniform int facing;
#ifdef SHADOWLESS
out vec3 inLight;
#else
#include shadow.glsl
out vec3 shadowPlace;
#endif
#ifdef PICTURE
out vec3 blackInShade, whiteInShade, blackInLight, whiteInLight;
out vec2 vertexCoordinate, clear;
#elif !defined(SHADOWLESS)
out vec3 inShade, inLight;
#endif
#else
out vec3 worldPosition, worldNormal, bindPosition, bindNormal;
out vec4 vertexColor, vertexMaterial;
out vec2 vertexCoordinate;
#endif

void main()
{
    vec4 p = vec4(position, 1);
    vec3 n = normal;
#if defined(SCENERY) && !defined(PICTURE)
    float swing = wave.y + 2.2 * p.y + 1.5 * p.x;
    p.xz += wave.x * p.y * vec2(.5 * sin(.6 * wave.y + p.y), sin(swing));
    n.y += 3 * wave.x * cos(swing);
#endif
    if (hasBones != 0)
    {
        // No vertex has more than three bones.
        mat4 skin = bones[int(boneIds.x)] * weights.x + bones[int(boneIds.y)] * weights.y + bones[int(boneIds.z)] * weights.z;
        // The fourth column is constant. Not using it saves a quarter of the reads.
        p = vec4((p * skin).xyz, 1);
        n = n * mat3(skin);
    }
    p = vec4((p * place).xyz, 1);
    n = normalize(n * mat3(place));
#ifdef INK
    const float ink = .10, width = .0045;
    p.xyz += n * width * (inkScale + 2.4 * glowColor.a) * (.35 + .16 * distance(eye, p.xyz));
    inkColor = throughAir(tone(ink * color.rgb * color.rgb + vec3(.010, .006, .016)), p.xyz);
    inkColor = mix(mix(inkColor, glowColor.rgb + .12, min(1.4 * glowColor.a, 1)), silhouette.rgb, silhouette.a);
#elif defined(VERTEX_LIT)
    vec3 v = normalize(eye - p.xyz);
    if (facing != 0 && dot(n, v) < 0)
        n = -n;
#ifndef SHADOWLESS
    shadowPlace = inShadowMap(p.xyz, n);
#endif
#ifdef PICTURE
    // The light is linear in the surface colour, so its results for black and white give those for all colours.
    blackInShade = surfaceLight(vec3(0), material, n, v, 1, 0);
    whiteInShade = surfaceLight(vec3(1), material, n, v, 1, 0);
    blackInLight = surfaceLight(vec3(0), material, n, v, 1, 1);
    whiteInLight = surfaceLight(vec3(1), material, n, v, 1, 1);
    vertexCoordinate = coordinate;
    clear = vec2(clearness(p.xyz), .6 * mirrored(v));
#else
    vec3 a = color.rgb * color.rgb;
#ifndef SHADOWLESS
    inShade = throughAir(glowing(finish(surfaceLight(a, material, n, v, coordinate.x, 0)), p.xyz, n, v), p.xyz);
#endif
    inLight = throughAir(glowing(finish(surfaceLight(a, material, n, v, coordinate.x, 1)), p.xyz, n, v), p.xyz);
#endif
#else
    worldPosition = p.xyz;
    worldNormal = n;
    bindPosition = position;
    bindNormal = normal;
    vertexColor = color;
    vertexMaterial = material;
    vertexCoordinate = coordinate;
#endif
#ifdef MIRRORED
    // The reflection has the lighting of the upright model.
    p.y = -p.y;
#endif
    gl_Position = p * camera;
}
