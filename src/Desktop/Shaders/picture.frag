// An unlit mesh with its picture: the plane that shows the scenery at low quality.
in vec2 vertexCoordinate;
out vec4 result;
uniform sampler2D picture;

void main() { result = vec4(texture(picture, vertexCoordinate).rgb, 1); }
