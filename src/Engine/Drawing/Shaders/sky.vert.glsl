layout(location = 0) in vec3 position;
uniform mat4 toClip;
uniform vec3 middle;
uniform vec3 top;
uniform vec3 glow;
flat out vec3 horizon;
flat out vec3 halfway;
flat out vec3 zenith;
flat out vec3 gleam;
flat out vec3 sun;
out vec3 direction;

void main()
{
    horizon = sqrt(fogColor);
    halfway = middle;
    zenith = top;
    gleam = glow;
    sun = towardsSun;
    direction = position;
    gl_Position = (toClip * vec4(eye + position * 100.0, 1.0)).xyww;     // behind everything
}
