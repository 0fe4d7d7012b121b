// A line around the character, which stays what it is inside.
in vec3 place;
in vec3 facing;
in vec4 surface;
in vec2 texturePlace;
uniform vec4 tint;
out vec4 result;

void main()
{
    float edge = 1.0 - max(dot(normalize(facing), normalize(eye - place)), 0.0);
    result = vec4(tint.rgb, tint.a * smoothstep(0.45, 0.75, edge));
}
