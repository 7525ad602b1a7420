// The dark line around a figure.
in vec3 inkColor;
out vec4 result;

void main() { result = vec4(inkColor, 1); }
