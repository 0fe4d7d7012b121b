in vec3 place;
in vec3 facing;
in vec4 surface;
in vec2 texturePlace;
uniform vec4 tint;
uniform sampler2D picture;
out vec4 result;

void main()
{
    vec4 own = texture(picture, texturePlace) * tint;
    result = vec4(sqrt(surface.rgb) * own.rgb, own.a);
}
