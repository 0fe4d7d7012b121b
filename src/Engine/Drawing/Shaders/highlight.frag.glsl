// A line around the character, which stays what it is inside. That of a ghost is faintly filled.
in vec3 place;
in vec3 facing;
in vec4 surface;
in vec2 texturePlace;
uniform vec4 tint;
out vec4 result;

void main()
{
    float edge = 1.0 - max(dot(normalize(facing), normalize(eye - place)), 0.0);
    float line = smoothstep(0.45, 0.75, edge);
#ifdef FILLED
    line = mix(0.12, 1.0, line);
#endif
    result = vec4(tint.rgb, tint.a * line);
}
