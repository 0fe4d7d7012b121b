#version 330
layout(location = 0) in vec3 position;
layout(location = 1) in vec2 coordinate;
layout(location = 3) in vec4 color;
uniform mat4 toClip;
#ifdef LIFTED
uniform vec3 eye;
uniform float lift;        // hides as if it were so many metres nearer: flat marks must not vanish in their wall
#endif
#ifdef FACETS
flat out vec4 tint;
#else
out vec2 texturePlace;
out vec4 tint;
#endif

void main()
{
#ifndef FACETS
    texturePlace = coordinate;
#endif
    tint = color;
    gl_Position = toClip * vec4(position, 1.0);
#ifdef LIFTED
    vec4 lifted = toClip * vec4(position + normalize(eye - position) * lift, 1.0);
    gl_Position.z = lifted.z / lifted.w * gl_Position.w;
#endif
}
