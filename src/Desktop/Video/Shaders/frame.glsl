// What a whole picture shares. Colours are squares of what is seen on the screen: light adds up in them.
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
    vec4 horizon;    // w: how fast the colours change upwards
    vec4 ground;
    vec4 subject;    // what the picture is about, and its distance; 0 without one
    vec4 haze;       // x: half the square of the distance, y: 1 with haze, w: how soft shadows are, as a part of the map
};

#ifdef VEIL
// Whether something hides the picture's subject, or lies close to the eye. It ends at a clean edge, outside the subject.
bool isVeiled(vec3 place)
{
    vec3 way = place - eye.xyz;
    vec3 line = (subject.xyz - eye.xyz) / subject.w;
    float ahead = dot(way, line);
    float aside = length(way - line * ahead) / max(ahead, 0.01);
    bool hidden = aside < 0.2 && ahead < subject.w - 1.0;
#if VEIL == 2
    // A crown beside the line hides half of the battlefield, as long as it is nearer than the subject.
    hidden = hidden || length(way) < clamp(subject.w, 8.0, 11.0);
#endif
    return hidden;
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

// What haze lays over what is seen there: golden at the foot of the hills, cold violet at their ridge.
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

// Bright light bends towards white instead of being cut off.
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
