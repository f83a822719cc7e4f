in vec2 at;
in vec4 tint;
in float clearness;

uniform sampler2D mainMap;

out vec4 result;

void main()
{
    vec4 color = tint * texture(mainMap, at);
#ifdef GLOW
    result = vec4(color.rgb * color.a * clearness, 0.0);
#else
    result = vec4(color.rgb * color.a, color.a) * clearness;
#endif
}
