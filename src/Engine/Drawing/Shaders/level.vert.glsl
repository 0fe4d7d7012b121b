#version 330
layout(location = 0) in vec3 position;
layout(location = 1) in vec2 coordinate;
layout(location = 3) in vec4 color;
uniform mat4 toClip;
out vec3 place;
out vec3 surface;
out vec2 lightPlace;

void main()
{
    place = position;
    surface = color.rgb * color.rgb;
    lightPlace = coordinate;
    gl_Position = toClip * vec4(position, 1.0);
}
