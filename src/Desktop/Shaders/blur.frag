// Blurs in one direction.
in vec2 at;
out vec4 result;
uniform sampler2D picture;
uniform vec2 direction;

void main()
{
    vec4 sum = vec4(0);
    float weights = 0;
    for (int i = -9; i <= 9; i++)
    {
        float weight = exp(-i * i / 34.0);
        sum += texture(picture, at + direction * i) * weight;
        weights += weight;
    }
    result = sum / weights;
}
