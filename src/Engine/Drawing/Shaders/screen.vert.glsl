#version 330
layout(location = 0) in vec3 position;
out vec2 texturePlace;

void main()
{
    texturePlace = position.xy * 0.5 + 0.5;
    gl_Position = vec4(position.xy, 0.0, 1.0);
}
