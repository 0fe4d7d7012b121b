layout(location = 0) in vec3 position;
layout(location = 1) in vec2 coordinate;
layout(location = 2) in vec3 normal;
layout(location = 3) in vec4 color;
uniform mat4 toClip;
uniform vec3 ambient;
flat out vec3 shaded;      // each triangle has one colour: so it looks under the open sky alone,
flat out vec3 sunny;       // so much the sun adds,
flat out float steep;      // as the sun meets it so steeply,
flat out vec3 foggy;       // and this is the fog before it, or what shines by itself
out vec3 lightPlace;       // the last is what shows through that
#ifdef FLASH
out vec3 toFlash;          // in reaches of its light
flat out vec4 flashy;      // so much it adds right before it, and how far it is from the triangle's plane
#endif
#ifdef SHADOWS
uniform mat4 toShadow;
out vec3 shadowPlace;
#endif

void main()
{
    vec3 own = graded(color.rgb);
    own *= own;
    shaded = own * ambient;
    sunny = own * sunColor;
    steep = max(dot(normal, towardsSun), 0.0);
    float clear = clearAt(position);
    foggy = mix(mix(fogColor, own, clear), fogColor, color.a);      // an alpha of 0 marks lamps and lit windows
    lightPlace = vec3(coordinate, clear * color.a);
#ifdef FLASH
    toFlash = (flashPlace.xyz - position) * sqrt(flashPlace.w);
    flashy = vec4(own * flashLight, dot(normal, toFlash));
#endif
#ifdef SHADOWS
    shadowPlace = (toShadow * vec4(position, 1.0)).xyz * 0.5 + vec3(0.5, 0.5, 0.4994);
#endif
    gl_Position = toClip * vec4(position, 1.0);
}
