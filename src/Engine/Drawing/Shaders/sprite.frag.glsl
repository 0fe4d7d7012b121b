#version 330
#ifdef FACETS
flat in vec4 tint;         // each triangle has one colour, and no picture
#else
in vec2 texturePlace;
in vec4 tint;
uniform sampler2D picture;
#endif
out vec4 result;

void main()
{
#ifdef FACETS
    result = tint;
#else
    result = texture(picture, texturePlace) * tint;
#ifdef STAIN
    result.rgb = mix(vec3(0.5), result.rgb, result.a);   // half grey changes nothing
#endif
#endif
}
