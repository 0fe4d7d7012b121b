#ifdef PICTURE
in vec3 light;
in vec3 gleam;
in vec4 surface;
in vec2 texturePlace;
flat in vec4 toned;
flat in float hides;
uniform sampler2D picture;
#else
in vec4 lit;
#endif
out vec4 result;

void main()
{
#ifdef PICTURE
    vec4 own = texture(picture, texturePlace) * toned;
    vec3 painted = own.rgb * own.rgb;
    vec3 color = mix(surface.rgb * painted, mix(surface.rgb, painted, own.a), hides);
    result = vec4(toScreen(color * light + gleam), mix(own.a, toned.a, hides));
#else
    result = vec4(toScreen(lit.rgb), lit.a);
#endif
}
