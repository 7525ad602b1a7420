// A card or a piece of equipment: stars that twinkle in the colour of its rarity, and a shine that passes over it.
#include material.glsl
uniform vec4 _shinyColor, _shinyAmount, _glitterAmount, _glitterTilling, phase;

vec2 scatter(vec2 cell) { return fract(sin(vec2(dot(cell, vec2(127.1, 311.7)), dot(cell, vec2(269.5, 183.3)))) * 43758.5); }

// One star in each cell of a grid, lit for a short part of its own period.
float glitter(vec2 p)
{
    vec2 seed = scatter(floor(p));
    vec2 d = abs(fract(p) - .3 - .4 * seed);
    float lit = max(0, 1 - abs(fract(time * .22 + seed.x * 7 + seed.y * 3) - .5) * 12);
    return max(0, 1 - (sqrt(d.x) + sqrt(d.y)) / (.62 * lit + .001)) * 2.5;
}

void main()
{
    vec4 c = texture(picture, at);
    vec2 p = inBox();
    float shine = fract(time * .35 + phase.x) * 4 - 1 - p.x - p.y * .4;
    float light = _shinyAmount.x * .5 * exp(-shine * shine * 60)
        + _glitterAmount.x * glitter(p * vec2(1, 1.4) * _glitterTilling.x + floor(40 * phase.xy));
    c.rgb = min(c.rgb + c.a * light * mix(_shinyColor.rgb, vec3(1), .4), c.a);
    finish(c);
}
