#version 330
layout(location = 0) in vec3 position;
uniform mat4 fromClip;
uniform vec3 eye;
out vec3 direction;

void main()
{
    vec4 far = fromClip * vec4(position.xy, 1.0, 1.0);
    direction = far.xyz / far.w - eye;
    gl_Position = vec4(position.xy, 1.0, 1.0);
}
