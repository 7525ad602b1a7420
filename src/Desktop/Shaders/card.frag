// A card in the hand: grey from the top while it cools down, dark when it cannot be played, with a passing shine when it can.
#include material.glsl
uniform vec4 _cdAmount, _finalBrightness, _fxStrength, _shinyColor;

void main()
{
    vec4 c = texture(picture, at);
    vec2 p = inBox();
    float shine = fract(time * .35) * 3 - .5 - p.x - p.y * .4;
    c.rgb += c.a * _fxStrength.x * mix(vec3(1, .95, .8), _shinyColor.rgb, step(.01, _shinyColor.a)) * .35 * exp(-shine * shine * 90);
    if (p.y < _cdAmount.x)
        c.rgb = vec3(dot(c.rgb, vec3(.3, .59, .11))) * .55;
    float edge = 1 - smoothstep(0, 1.5 * fwidth(p.y) + .001, abs(p.y - _cdAmount.x));
    c.rgb = mix(c.rgb, vec3(1, .94, .7) * c.a, edge * step(.001, _cdAmount.x) * step(_cdAmount.x, .999));
    c.rgb *= _finalBrightness.x;
    finish(c);
}
