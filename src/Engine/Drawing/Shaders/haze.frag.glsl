#version 330
uniform vec3 haze;
out vec4 result;

void main()
{
    result = vec4(haze, 1.0);
}
