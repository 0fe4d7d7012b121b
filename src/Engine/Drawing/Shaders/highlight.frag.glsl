// Brightest along the outline, so that the character stays readable under it.
in vec3 place;
in vec3 facing;
in vec4 surface;
in vec2 texturePlace;
uniform vec4 tint;
out vec4 result;

void main()
{
    float edge = 1.0 - max(dot(normalize(facing), normalize(eye - place)), 0.0);
    result = vec4(tint.rgb, tint.a * (0.25 + 0.75 * edge * edge));
}
