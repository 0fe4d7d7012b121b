#version 330
in vec2 texturePlace;
uniform sampler2D picture;
#ifdef GRADED
uniform float blend;
uniform vec4 spared;       // a circle of own colours: its middle, and the size of the picture in radii

// Sixteen squares side by side: red to the right, green down, blue from square to square.
uniform sampler2D lookup;

vec3 graded(vec3 color)
{
    vec3 at = clamp(color, 0.0, 1.0) * 15.0;
    float square = floor(min(at.b, 14.0));
    vec2 place = vec2((at.r + 0.5 + square * 16.0) / 256.0, (at.g + 0.5) / 16.0);
    return mix(texture(lookup, place).rgb, texture(lookup, place + vec2(1.0 / 16.0, 0.0)).rgb, at.b - square);
}
#endif
out vec4 result;

void main()
{
    vec3 color = texture(picture, texturePlace).rgb;
#ifdef GRADED
    float away = length((texturePlace - spared.xy) * spared.zw);
    color = mix(color, graded(color), blend * smoothstep(0.8, 1.1, away));
#endif
    result = vec4(color, 1.0);
}
