// A tinted figure with a glow around it.
in vec2 at;
in vec4 tint;
out vec4 result;
uniform sampler2D picture;
uniform vec4 glow, box;

void main()
{
    vec4 c = texture(picture, at);
    float near = 0.;
    if (c.a < 1.)
    {
        vec2 reach = vec2(float(textureSize(picture, 0).y) / float(textureSize(picture, 0).x), 1.) * abs(box.w - box.y) * .009;
        for (int i = 0; i < 8; i++)
        {
            vec2 way = vec2(cos(float(i) * .785), sin(float(i) * .785)) * reach;
            near += texture(picture, at + way).a + texture(picture, at + way * 1.7).a + texture(picture, at + way * 2.4).a;
        }
    }
    float light = min(1., near / 14.) * (1. - c.a);
    result = c * tint + vec4(glow.rgb, .5) * light * tint.a;
}
