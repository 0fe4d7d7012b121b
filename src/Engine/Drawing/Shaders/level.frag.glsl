// The lightmap holds sky and bounced light in its colours and the sun in its alpha, all as square roots, so that the
// shadows of moving things take away the sun alone.
in vec3 place;
in vec3 surface;
in vec2 lightPlace;
uniform sampler2D lightmap;
uniform vec3 ambient;
#ifdef SHADOWS
uniform sampler2DShadow shadowMap;
uniform mat4 toShadow;
#endif
out vec4 result;

void main()
{
    vec4 light = texture(lightmap, lightPlace);
    light *= light;
#ifdef SHADOWS
    if (light.a > 0.02)
    {
        vec3 at = (toShadow * vec4(place, 1.0)).xyz * 0.5 + 0.5;
        light.a *= texture(shadowMap, vec3(at.xy, at.z - 0.0006));
    }
#endif
    vec3 color = surface * (light.rgb * ambient + sunColor * light.a);
    result = vec4(toScreen(inFog(color, place)), 1.0);
}
