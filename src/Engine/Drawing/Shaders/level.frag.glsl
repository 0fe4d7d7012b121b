// The lightmap holds sky and bounced light in its colours and the sun in its alpha, all as square roots, so that the
// shadows of moving things take away the sun alone.
flat in vec3 shaded;
flat in vec3 sunny;
flat in vec3 foggy;
in vec3 lightPlace;
uniform sampler2D lightmap;
#ifdef FLASH
in vec3 toFlash;
flat in vec4 flashy;
#endif
#ifdef SHADOWS
in vec3 shadowPlace;
uniform sampler2DShadow shadowMap;
#endif
out vec4 result;

void main()
{
    vec4 light = texture(lightmap, lightPlace.xy);
    light *= light;
#ifdef SHADOWS
    light.a *= texture(shadowMap, shadowPlace);
#endif
    vec3 total = light.rgb * shaded + light.a * sunny;
#ifdef FLASH
    float squared = dot(toFlash, toFlash);
    float left = max(1.0 - squared, 0.0);
    total += flashy.rgb * (left * left * max(flashy.a * inversesqrt(squared), 0.15));
#endif
    result = vec4(toScreen(mix(foggy, total, lightPlace.z)), 1.0);
}
