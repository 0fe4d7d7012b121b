// The lightmap holds sky and bounced light in its colours and the sun in its alpha, all as square roots, so that the
// shadows of moving things take away the sun alone.
flat in vec3 shaded;
flat in vec3 sunny;
flat in float steep;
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

    // A texel is as large as a hand, and the edge of a baked shadow as soft. It is cut where about a third of the sun arrives that this triangle
    // could get; behind it, the strokes in the sun stay.
    float sun = min(max(light.a * 9.0 - steep * 2.5, 0.0), light.a * 0.8 + steep * 0.46);
#ifdef SHADOWS
    sun *= texture(shadowMap, shadowPlace);
#endif
    vec3 total = light.rgb * shaded + sun * sunny;
#ifdef FLASH
    float squared = dot(toFlash, toFlash);
    float left = max(1.0 - squared, 0.0);
    total += flashy.rgb * (left * left * max(flashy.a * inversesqrt(squared), 0.15));
#endif
    result = vec4(toScreen(mix(foggy, total, lightPlace.z)), 1.0);
}
