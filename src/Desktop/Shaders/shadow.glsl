// How much of the key light reaches a point, 0 to 1.
uniform sampler2D shadowMap;
uniform mat4 shadowCamera;
uniform float shadowBias;

vec3 inShadowMap(vec3 p, vec3 n) { return (vec4(p + .018 * n, 1) * shadowCamera).xyz * .5 + .5; }

float keyLightAt(vec3 at)
{
#ifdef SHADOWLESS
    return 1.0;
#else
    if (any(lessThan(at, vec3(0))) || any(greaterThan(at, vec3(1))))
        return 1.0;
    float depth = at.z - shadowBias;
#if QUALITY == 0
    return step(depth, texture(shadowMap, at.xy).r);
#else
    // The mean of an area of 3 x 3 pixels at any position: 4 x 4 tests, weighted by how much of the pixel is inside.
    vec2 pixel = at.xy * textureSize(shadowMap, 0) - .5;
    ivec2 first = ivec2(floor(pixel)) - 1;
    vec2 part = fract(pixel);
    float lit = 0.0;
    for (int y = 0; y < 4; y++)
        for (int x = 0; x < 4; x++)
        {
            float share = (x == 0 ? 1 - part.x : x == 3 ? part.x : 1) * (y == 0 ? 1 - part.y : y == 3 ? part.y : 1);
            lit += share * step(depth, texelFetch(shadowMap, first + ivec2(x, y), 0).r);
        }
    return lit / 9;
#endif
#endif
}
