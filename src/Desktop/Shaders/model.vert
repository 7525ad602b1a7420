// Every mesh of a stage, on its skeleton if it has one.
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec4 color;
layout(location = 3) in vec4 boneIds;
layout(location = 4) in vec4 material;
layout(location = 5) in vec4 weights;
layout(location = 6) in vec2 coordinate;

uniform mat4 place, camera, bones[32];
uniform int hasBones;
uniform vec3 eye;

out vec3 worldPosition, worldNormal, bindPosition, bindNormal;
out vec4 vertexColor, vertexMaterial;
out vec2 vertexCoordinate;

void main()
{
    vec4 p = vec4(position, 1);
    vec3 n = normal;
    if (hasBones != 0)
    {
        // No vertex hangs on more than three bones.
        mat4 skin = bones[int(boneIds.x)] * weights.x + bones[int(boneIds.y)] * weights.y + bones[int(boneIds.z)] * weights.z;
        // Without the fourth column, which says nothing, a quarter less is read.
        p = vec4((p * skin).xyz, 1);
        n = n * mat3(skin);
    }
    p = vec4((p * place).xyz, 1);
    worldNormal = normalize(n * mat3(place));
#ifdef INK
    p.xyz += worldNormal * .0045 * (.35 + .16 * distance(eye, p.xyz));
#endif
    worldPosition = p.xyz;
    bindPosition = position;
    bindNormal = normal;
    vertexColor = color;
    vertexMaterial = material;
    vertexCoordinate = coordinate;
#ifdef MIRRORED
    // Lit as if upright, shown upside down.
    p.y = -p.y;
#endif
    gl_Position = p * camera;
}
