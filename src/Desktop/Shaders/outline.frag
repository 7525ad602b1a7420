// A tinted figure with a glow around it.
in vec2 at;
in vec4 tint;
out vec4 result;
uniform sampler2D picture;
uniform vec4 glow;

void main()
{
    vec4 c = texture(picture, at);
    float near = 0.;
    if (c.a < 1.)
    {
        // The nearest texels will do for a sum of so many, and cost software renderers a third.
        ivec2 size = textureSize(picture, 0), place = ivec2(at * vec2(size));
        float reach = float(size.y) * .009;
        for (int i = 0; i < 8; i++)
        {
            vec2 way = vec2(cos(float(i) * .785), sin(float(i) * .785)) * reach;
            near += texelFetch(picture, clamp(place + ivec2(way), ivec2(0), size - 1), 0).a
                + texelFetch(picture, clamp(place + ivec2(way * 1.7), ivec2(0), size - 1), 0).a
                + texelFetch(picture, clamp(place + ivec2(way * 2.4), ivec2(0), size - 1), 0).a;
        }
    }
    float light = min(1., near / 14.) * (1. - c.a);
    result = c * tint + vec4(glow.rgb, .5) * light * tint.a;
}
