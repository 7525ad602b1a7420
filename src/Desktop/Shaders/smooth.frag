// Enlarged fighters. At twice the size each pixel gets the mean of its four.
out vec4 result;
uniform sampler2D picture, depth;
uniform float scale;

void main()
{
    vec2 place = scale * gl_FragCoord.xy;
    result = texture(picture, place / textureSize(picture, 0));
    // The mean depth of the pixels that are not empty. Empty ones have the depth 1.
    gl_FragDepth = 1 - (1 - texture(depth, place / textureSize(depth, 0)).r) / max(result.a, .25);
}
