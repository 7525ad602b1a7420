// The frame of a promoted offer: lights travel along the outline of its picture.
#include material.glsl
uniform vec4 frameColor, phase;

float inside(vec2 place) { return smoothstep(.9, 1, texture(picture, place).a) * step(box.y, place.y); }

void main()
{
    // A sixtieth of the height, on both axes.
    vec2 reach = abs(box.w - box.y) / 60 * vec2(float(textureSize(picture, 0).y) / textureSize(picture, 0).x, 1);
    float around = inside(at + vec2(reach.x, 0)) * inside(at - vec2(reach.x, 0))
        * inside(at + vec2(0, reach.y)) * inside(at - vec2(0, reach.y));
    vec2 p = inBox() - .5;
    float light = pow(.5 + .5 * sin(2 * atan(p.y, p.x) - time * (1.5 + phase.y) + 6.2832 * phase.x), 6);
    finish(vec4(mix(frameColor.rgb, vec3(1), .6 * light), 1) * inside(at) * (1 - around) * (.55 + .45 * light));
}
