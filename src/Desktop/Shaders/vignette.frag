// Darkens the corners of a picture without other post-processing.
in vec2 at;
out vec4 result;

void main()
{
    float dark = clamp(.85 * (1.75 * distance(at, vec2(.5, .52)) - .62), 0, .62);
    dark = 1 - (1 - dark) * (1 - dark);
    result = vec4(vec3(20, 8, 30) / 255 * dark, dark);
}
