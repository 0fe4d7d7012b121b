in vec3 direction;
uniform vec3 middle;
uniform vec3 top;
uniform vec3 glow;
out vec4 result;

void main()
{
    vec3 way = normalize(direction);
    float height = max(way.y, 0.0);
    vec3 color = mix(sqrt(fogColor), middle, clamp((1.0 - exp2(-height * 5.0)) * 1.5, 0.0, 1.0));
    color = mix(color, top, clamp(height * 1.25 - 0.08, 0.0, 1.0));

    float near = max(dot(way, towardsSun), 0.0);
    near *= near; near *= near; near *= near;
    color += glow * near;
    float disc = near * near * near * near;
    disc *= disc; disc *= disc;
    color += vec3(0.6, 0.5, 0.3) * disc * disc;
    result = vec4(color, 1.0);
}
