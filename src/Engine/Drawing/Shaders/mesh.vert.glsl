#version 330
layout(location = 0) in vec3 position;
layout(location = 1) in vec2 coordinate;
layout(location = 2) in vec3 normal;
layout(location = 3) in vec4 color;
#ifdef SKINNED
layout(location = 7) in vec4 joints;
layout(location = 8) in vec4 weights;
uniform vec4 bones[96];    // three rows each
#else
uniform mat4 toWorld;
#endif
uniform mat4 toClip;
out vec3 place;
out vec3 facing;
out vec4 surface;          // alpha is the ambient occlusion
out vec2 texturePlace;

void main()
{
    vec4 local = vec4(position, 1.0);
#ifdef SKINNED
    ivec4 at = ivec4(joints) * 3;
    vec4 x = bones[at.x] * weights.x + bones[at.y] * weights.y + bones[at.z] * weights.z + bones[at.w] * weights.w;
    vec4 y = bones[at.x + 1] * weights.x + bones[at.y + 1] * weights.y + bones[at.z + 1] * weights.z + bones[at.w + 1] * weights.w;
    vec4 z = bones[at.x + 2] * weights.x + bones[at.y + 2] * weights.y + bones[at.z + 2] * weights.z + bones[at.w + 2] * weights.w;
    place = vec3(dot(x, local), dot(y, local), dot(z, local));
    facing = vec3(dot(x.xyz, normal), dot(y.xyz, normal), dot(z.xyz, normal));
#else
    place = (toWorld * local).xyz;
    facing = mat3(toWorld) * normal;
#endif
    surface = vec4(color.rgb * color.rgb, color.a);
    texturePlace = coordinate;
    gl_Position = toClip * vec4(place, 1.0);
}
