#version 330
layout(location = 0) in vec3 position;
out vec2 texturePlace;
#ifdef FORMULA
uniform vec4 formula[10];
flat out vec3 terms[10];
#endif

void main()
{
#ifdef FORMULA
    for (int i = 0; i < 10; i++)
        terms[i] = formula[i].rgb;
#endif
    texturePlace = position.xy * 0.5 + 0.5;
    gl_Position = vec4(position.xy, 0.0, 1.0);
}
