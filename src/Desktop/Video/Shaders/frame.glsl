// Uniforms that all shaders share. Colours are linear: squares of the displayed values.
layout(std140) uniform Frame
{
    mat4 toScreen;
    mat4 fromScreen;
    mat4 toShadow;
    vec4 eye;        // w: seconds
    vec4 sunWay;     // towards the sun; w: 1 with shadows
    vec4 sun;
    vec4 ambient;
    vec4 bounce;
    vec4 zenith;
    vec4 dusk;
    vec4 horizon;    // w: steepness of the gradient
    vec4 ground;
    vec4 subject;    // the point that must stay visible; w: its distance, 0 without a subject
    vec4 haze;       // x: half the square of its distance, y: 1 with haze, w: radius of soft shadows in shadow map coordinates
};

#ifdef FADE
// True when a point hides the subject, or is close to the camera; with FADE 3, for a share of all pixels.
bool isFaded(vec3 place, vec2 pixel, float share)
{
#if FADE == 3
    return fract(52.9829189 * fract(dot(pixel, vec2(0.06711056, 0.00583715)))) < share;
#else
    vec3 way = place - eye.xyz;
    vec3 line = (subject.xyz - eye.xyz) / subject.w;
    float ahead = dot(way, line);
    float aside = length(way - line * ahead) / max(ahead, 0.01);
    bool hidden = aside < 0.2 && ahead < subject.w - 1.0;
#if FADE == 2
    // Treetops hide half of the battlefield, even beside the line to the subject, while they are nearer than it.
    hidden = hidden || length(way) < clamp(subject.w, 8.0, 11.0);
#endif
    return hidden;
#endif
}
#endif

#ifdef PATTERN
// Blends a tank's pattern over its colour. What has a paint with an alpha of 0.5 or less, such as lamps, keeps its own colour.
vec3 blendPattern(vec3 color, vec4 pattern, vec4 settings, float paint)
{
    vec3 blended = pattern.rgb * (0.35 + dot(color, vec3(settings.z)));
    return mix(color, blended, pattern.a * settings.x * clamp(paint * 2.0 - 1.0, 0.0, 1.0));
}
#endif

vec3 skyColor(vec3 way)
{
    float up = way.y * horizon.w;
    vec3 color = mix(horizon.rgb, dusk.rgb, smoothstep(0.0, 0.22, up));
    color = mix(color, zenith.rgb, smoothstep(0.12, 0.62, up));
#ifndef VERTEX_LIGHT
    float near = max(dot(way, sunWay.xyz), 0.0);
    near *= near;
    near *= near;
    color += sun.rgb * (0.10 * near * near);
#endif
    return mix(color, ground.rgb, smoothstep(0.0, 0.10, -way.y));
}

// Colour of the haze: golden at the foot of the hills, cold violet at their ridge.
vec3 hazeColor(vec3 way)
{
    vec3 violet = ambient.rgb * vec3(0.62, 0.48, 0.6);
    float high = smoothstep(0.01, 0.16, way.y);
#ifdef VERTEX_LIGHT
    return mix(horizon.rgb, violet, 0.85 * high);
#else
    return mix(skyColor(normalize(vec3(way.x, max(way.y * 0.8, way.y * -0.2), way.z))), violet, 0.65 * high);
#endif
}

// Tone mapping: bright light fades to white instead of clipping.
vec3 seen(vec3 light)
{
#ifdef VERTEX_LIGHT
    light = min(light, vec3(2.0));
    return sqrt(light * (1.2 - light * 0.25));
#else
    light = light * (1.0 + light * 0.12) / (1.0 + light * 0.55);
    return sqrt(light * 1.32);
#endif
}
