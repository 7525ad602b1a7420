// Blurs in one direction.
in vec2 at;
out vec4 result;
uniform sampler2D picture;
uniform vec2 direction;

void main()
{
    vec4 sum = texture(picture, at);
    float weights = 1;
    // Each read lies between two pixels and counts for both.
    for (float i = 1.5; i < 9; i += 2)
    {
        float weight = 2 * exp(-i * i / 34);
        sum += (texture(picture, at + direction * i) + texture(picture, at - direction * i)) * weight;
        weights += 2 * weight;
    }
    result = sum / weights;
}
