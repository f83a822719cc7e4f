in vec3 place;
in vec3 facing;
in vec4 tint;
in vec2 at;
in vec2 at2;

uniform vec4 surface[8]; // colour; glow; rim, hardness, gloss, grain; offset and scale of the three maps; pattern's strength, share of haze, factor for the brightness below a pattern
uniform sampler2D mainMap;
uniform sampler2D patternMap;
uniform sampler2D decalMap;
uniform sampler2D noise;
uniform sampler2D grain;
uniform sampler2DShadow shadowMap;

out vec4 result;

#if defined(HAZE) && !defined(WIDE)
in vec4 mist;
#endif

#ifdef SHADOW
in vec3 shade; // position in the shadow map

float sunlight()
{
    if (shade.z >= 1.0)
        return 1.0;
#if SHADOW == 1
    float lit = texture(shadowMap, shade);
#else
    // Soft shadows (PCF): samples in a spiral that is rotated from pixel to pixel. If the first four agree, there is no edge and they
    // suffice. The loop's end depends on sunWay.w, which is always 1 here, to keep compilers from unrolling it: software rendering would
    // then run all samples.
    const mat2 onwards = mat2(-0.73737, 0.67549, -0.67549, -0.73737);
    float turn = 6.2832 * fract(52.9829189 * fract(dot(gl_FragCoord.xy, vec2(0.06711056, 0.00583715))));
    vec2 way = vec2(cos(turn), sin(turn)) * haze.w;
    float lit = 0.0;
    float count = 0.0;
    do
    {
        for (int i = 0; i < 4; i++)
        {
            lit += texture(shadowMap, shade + vec3(way * sqrt(float(i) * 0.25 + (count * 0.25 + 0.5) / float(SHADOW)), 0.0));
            way = onwards * way;
        }
        count += 4.0;
    }
    while (count < float(SHADOW) * sunWay.w && lit > 0.0 && lit < count);
    lit /= count;
#endif
    // Fades out towards the edge of the map.
    vec2 edge = abs(shade.xy * 2.0 - 1.0);
    return mix(lit, 1.0, smoothstep(0.85, 1.0, max(edge.x, edge.y)));
}
#endif

void main()
{
#ifdef FADE
    if (isFaded(place, gl_FragCoord.xy, surface[7].x))
        discard;
#endif
    vec3 color = surface[0].rgb * tint.rgb;
#ifdef MAP
    vec4 map = texture(mainMap, at * surface[3].zw + surface[3].xy);
    color *= map.rgb;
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
    color *= color;
#ifdef GRAIN
    vec2 rough = texture(grain, (place.xz + place.y * 0.7) * 0.031).rg;
#ifdef FINE
    // Close to the camera, the coarser noise would look blurred.
    float finest = texture(noise, vec2(place.x * 0.6 - place.z * 0.8, place.x * 0.8 + place.z * 0.6) * 0.61).b;
    color *= 1.0 + surface[2].w * (rough.g * 2.21 + finest * 1.19 - 1.7);
#else
    color *= 1.0 + surface[2].w * (rough.r * 2.0 - 1.0);
#endif
#endif

    vec3 way = place - eye.xyz;
    float far2 = dot(way, way);
    vec3 n = normalize(facing);
    vec3 look = way * inversesqrt(far2);
    float towards = max(dot(n, sunWay.xyz), 0.0);
    float lit = towards;
#ifdef SHADOW
    if (towards > 0.0)
        lit *= sunlight();
#endif
    vec3 albedo = color;
    color *= sun.rgb * lit + mix(bounce.rgb, ambient.rgb, n.y * 0.5 + 0.5);
#ifdef RIM
    float rim = clamp(1.0 + dot(n, look), 0.0, 1.0);
#if RIM == 3
    rim *= rim * rim * surface[2].x;
#else
    rim = pow(rim, surface[2].y) * surface[2].x;
#endif
    color += rim > 0.0 ? rim * mix(ambient.rgb, horizon.rgb, 0.5) * (0.25 + albedo) : color * rim;
#endif
#ifdef GLOSS
    vec3 between = sunWay.xyz - look;
    float mirrored = max(dot(n, between), 0.0);
    mirrored *= mirrored / dot(between, between);
    float mirrored4 = mirrored * mirrored * mirrored * mirrored;
    color += sun.rgb * (lit * surface[2].z * mirrored4 * mirrored4 * mirrored4 * mirrored * mirrored);
#endif
    color += surface[1].rgb * surface[1].rgb;
#if defined(HAZE) && !defined(WIDE)
    color = mix(color, mist.rgb, mist.a);
#elif defined(HAZE)
    // Haze per pixel, for vertices that are far apart.
    color = mix(color, hazeColor(look), haze.y * surface[6].y * far2 / (far2 + haze.x));
#endif
    result = vec4(seen(color), 1.0);
}
