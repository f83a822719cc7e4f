// Opaque surfaces with vertex lighting, for software rendering: each pixel must be cheap.
in vec3 times;
#ifdef WIDE
in vec3 way;
in vec3 mist;
#endif
#if defined(PATTERN) || defined(DECAL)
#define PAINTED
#endif
#if defined(MAP) || defined(PAINTED)
#define MAPS
in vec3 plus;
in vec2 at;
#endif
#ifdef PAINTED
in vec4 tint;
in vec2 at2;
#endif

uniform vec4 surface[8];
uniform sampler2D mainMap;
uniform sampler2D patternMap;
uniform sampler2D decalMap;

out vec4 result;

#ifdef FADE
in vec3 spot;
#endif

void main()
{
#ifdef FADE
    if (isFaded(spot, gl_FragCoord.xy, surface[7].x))
        discard;
#endif
#ifdef MAPS
#ifdef PAINTED
    vec3 color = tint.rgb;
#else
    vec3 color = vec3(1.0);
#endif
#ifdef MAP
    color *= texture(mainMap, at * surface[3].zw + surface[3].xy).rgb;
#endif
#ifdef PATTERN
    color = blendPattern(color, texture(patternMap, at * surface[4].zw + surface[4].xy), surface[6], tint.a);
#endif
#ifdef DECAL
    vec2 d = at2 * surface[5].zw + surface[5].xy;
    vec4 decal = texture(decalMap, d);
    vec2 inside = step(vec2(0.0), d) * step(d, vec2(1.0));
    color = mix(color, decal.rgb, decal.a * inside.x * inside.y);
#endif
    color = color * times + plus;
#else
    vec3 color = times;
#endif
#ifdef WIDE
    // Haze per pixel, for vertices that are far apart.
    float far = dot(way, way);
    color = sqrt(mix(color * color, mist, far / (far + haze.x)));
#endif
    result = vec4(color, 1.0);
}
