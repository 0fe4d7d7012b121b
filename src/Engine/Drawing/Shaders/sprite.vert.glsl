#version 330
layout(location = 0) in vec3 position;
layout(location = 1) in vec2 coordinate;
layout(location = 3) in vec4 color;
uniform mat4 toClip;
uniform float lift;        // towards the eye, so that flat marks don't flicker on their wall
out vec2 texturePlace;
out vec4 tint;

void main()
{
    texturePlace = coordinate;
    tint = color;
    gl_Position = toClip * vec4(position, 1.0);
    gl_Position.z -= lift * gl_Position.w;
}
