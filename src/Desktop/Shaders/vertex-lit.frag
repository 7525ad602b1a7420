// A surface that was lit per vertex, once with and once without the key light.
out vec4 result;

#ifdef SHADOWLESS
in vec3 inLight;

void main() { result = vec4(inLight, 1); }
#else
#include shadow.glsl
in vec3 shadowPlace;
#ifdef PICTURE
#include surface.glsl
in vec3 blackInShade, whiteInShade, blackInLight, whiteInLight;
in vec2 vertexCoordinate, clear;
uniform sampler2D picture;

void main()
{
    vec3 a = texture(picture, vertexCoordinate).rgb;
    a *= a;
    vec3 c = finish(mix(mix(blackInShade, whiteInShade, a), mix(blackInLight, whiteInLight, a), keyLightAt(shadowPlace)));
    // The floor reflects the fog, because no reflections are drawn at low quality.
    result = vec4(mix(fog, c, clear.x * (1 - clear.y * (.45 + .9 * a.g))) * sceneryShade, 1);
}
#else
in vec3 inShade, inLight;

void main() { result = vec4(mix(inShade, inLight, keyLightAt(shadowPlace)), 1); }
#endif
#endif
