// A bar whose picture is that of a full one. Lost progress shows in the ghost colour for a while, then the background.
#include material.glsl
uniform vec4 _Progress, _GhostProgress, _GhostColor, _BGColor, _isInOverTime, _fxBlend, _Shaker, _ShakerRandomSeed;

float random(float x) { return fract(sin(x * 12.9898) * 43758.5453) - .5; }

void main()
{
    // After a hit the bar shakes with decreasing strength.
    float beat = floor(time * 30) + _ShakerRandomSeed.x;
    float tremble = _Shaker.x > 0 ? (1 - min(_Shaker.x, 1)) * .12 : 0;
    vec4 full = texture(picture, at + vec2(random(beat) * .05, random(beat + 7)) * tremble);
    float x = inBox().x;
    vec4 c = full;
    if (x > _Progress.x)
    {
        vec4 rest = x > _GhostProgress.x ? _BGColor : _GhostColor * (1 - _isInOverTime.x * (.25 + .25 * sin(time * 9)));
        c = vec4(rest.rgb * rest.a, rest.a) * full.a;
    }
    else
        c.rgb += full.a * _fxBlend.x * (.12 + .10 * sin(time * 6 - x * 12));
    // The end of the progress is bright.
    float edge = 1 - smoothstep(.0, 1.5 * fwidth(x) + .001, abs(x - _Progress.x));
    c.rgb = mix(c.rgb, vec3(1, .96, .86) * full.a, edge * step(.001, _Progress.x) * step(_Progress.x, .999));
    finish(c);
}
