// Transparent surfaces and overlays. The output is premultiplied; additive light has alpha 0.
in vec3 place;
in vec3 facing;
in vec4 tint;
in vec2 at;
in vec2 at2;

uniform vec4 surface[8];
uniform sampler2D mainMap;
uniform sampler2D patternMap;
uniform sampler2D noise;

out vec4 result;

void main()
{
    vec4 color = surface[0] * tint;
    vec3 way = place - eye.xyz;
    float far2 = dot(way, way);
    float clearness = 1.0 - haze.y * far2 / (far2 + haze.x);
#ifdef MAP
    color *= texture(mainMap, at * surface[3].zw + surface[3].xy);
#endif
#if defined(BUBBLE)
    vec3 look = way * inversesqrt(far2);
    float rim = pow(clamp(1.0 - abs(dot(normalize(facing), look)), 0.0, 1.0), surface[2].y);
    float cells = texture(noise, place.xz * 0.4 + vec2(eye.w * 0.05, place.y * 0.4)).r;
    float alpha = clamp(max(rim * (0.55 + 0.9 * cells), surface[7].x), 0.0, 1.0) * color.a;
    result = vec4(color.rgb * alpha * (1.0 + rim), alpha * 0.35) * clearness;
#elif defined(CLOAK)
    // surface[7]: retract, base, charge, speed. Charge 1 is fully visible, 0 only a shimmer.
    vec3 look = way * inversesqrt(far2);
    float rim = pow(clamp(1.0 - abs(dot(normalize(facing), look)), 0.0, 1.0), 2.0);
    float wave = texture(noise, at * 1.5 + vec2(0.0, eye.w * surface[7].w)).r;
    float there = smoothstep(wave - surface[7].x, wave + surface[7].x, surface[7].z * (1.0 + 2.0 * surface[7].x) - surface[7].x);
    float shimmer = surface[7].y + rim * (0.35 + 0.4 * wave);
    // The visible part is lit as by solid.frag, but without shadows.
    vec3 body = tint.rgb;
#ifdef MAP
    body *= texture(mainMap, at * surface[3].zw + surface[3].xy).rgb;
#endif
#ifdef PATTERN
    body = blendPattern(body, texture(patternMap, at * surface[4].zw + surface[4].xy), surface[6], tint.a);
#endif
    vec3 n = normalize(facing);
    body *= body * (sun.rgb * max(dot(n, sunWay.xyz), 0.0) + mix(bounce.rgb, ambient.rgb, n.y * 0.5 + 0.5));
    result = vec4(mix(color.rgb * shimmer, seen(body), there), mix(shimmer * 0.5, 1.0, there));
#elif defined(GLOW)
    result = vec4(color.rgb * color.a * clearness, 0.0);
#else
    result = vec4(color.rgb * color.a, color.a) * clearness;
#endif
}
