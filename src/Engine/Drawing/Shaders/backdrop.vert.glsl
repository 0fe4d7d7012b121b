layout(location = 0) in vec3 position;
layout(location = 3) in vec4 color;
uniform mat4 toClip;
uniform float haze;
out vec3 light;

void main()
{
    vec3 own = graded(color.rgb);
    light = mix(own * own, fogColor * 0.98, haze);
    gl_Position = toClip * vec4(position, 1.0);
}
