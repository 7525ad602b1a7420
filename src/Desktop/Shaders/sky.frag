// The sky's picture, unlit.
#include light.glsl
in vec3 worldPosition;
in vec2 vertexCoordinate;
out vec4 result;
uniform sampler2D picture;

void main() { result = vec4(texture(picture, vertexCoordinate).rgb * shadeAt(worldPosition), 1); }
