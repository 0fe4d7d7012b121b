in vec3 direction;
flat in vec3 horizon;
flat in vec3 halfway;
flat in vec3 zenith;
flat in vec3 gleam;
flat in vec3 sun;
out vec4 result;

void main()
{
    vec3 way = normalize(direction);
    float height = max(way.y, 0.0);
    vec3 color = mix(horizon, halfway, clamp((1.0 - exp2(-height * 5.0)) * 1.5, 0.0, 1.0));
    color = mix(color, zenith, clamp(height * 1.25 - 0.08, 0.0, 1.0));

    float near = max(dot(way, sun), 0.0);
    near *= near; near *= near; near *= near;
    color += gleam * near;
    float disc = near * near * near * near;
    disc *= disc; disc *= disc;
    color += vec3(0.6, 0.5, 0.3) * disc * disc;
    result = vec4(color, 1.0);
}
