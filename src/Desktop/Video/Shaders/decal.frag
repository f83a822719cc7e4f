// A projected decal: its box, seen from above, maps to the picture.
in vec3 place;
in vec3 facing;
in vec4 tint;
in vec2 at;
in vec2 at2;

uniform vec4 surface[8];
uniform mat4 toBox;
uniform sampler2D mainMap;

out vec4 result;

void main()
{
    vec3 p = (toBox * vec4(place, 1.0)).xyz;
    if (any(greaterThan(abs(p), vec3(0.5))))
        discard;
    vec4 color = surface[0];
#ifdef MAP
    color *= texture(mainMap, p.xz + 0.5);
#else
    color.a *= clamp(2.0 - 4.0 * length(p.xz), 0.0, 1.0);
#endif
    result = vec4(color.rgb * color.a, color.a);
}
