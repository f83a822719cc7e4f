#ifdef VERTEX_LIGHT
in vec3 shade;
#else
in vec3 way;

uniform sampler2D noise;

// Long thin clouds that drift slowly, lit from below by the low sun.
vec3 clouded(vec3 color, vec3 direction)
{
    if (direction.y <= 0.02)
        return color;
    // Projected onto a plane that curves down to the horizon, stretched along the wind.
    vec2 at = direction.xz / (direction.y + 0.14);
    at = vec2(at.x * 0.8 - at.y * 0.6, at.x * 0.6 + at.y * 0.8) * vec2(0.045, 0.21) + vec2(eye.w * 0.0004, 0.0);
    float thick = texture(noise, at).r * 0.7 + texture(noise, at * 2.7 + 0.37).g * 0.3;
    float cloud = smoothstep(0.5, 0.7, thick) * smoothstep(0.02, 0.16, direction.y);
    float near = max(dot(direction, sunWay.xyz), 0.0);
    // The higher a cloud, the less it catches the glow at the horizon.
    float low = clamp(1.1 - 2.2 * direction.y * horizon.w, 0.0, 1.0);
    vec3 lit = mix(dusk.rgb * 1.25, horizon.rgb * 1.1, 0.35 * low + 0.5 * near * near) + sun.rgb * 0.12 * near * near * near;
    return mix(color, lit, cloud * 0.6);
}
#endif

out vec4 result;

void main()
{
#ifdef VERTEX_LIGHT
    result = vec4(shade, 1.0);
#else
    vec3 direction = normalize(way);
    vec3 color = clouded(skyColor(direction), direction);
    float disc = max(dot(direction, sunWay.xyz), 0.0);
    color += sun.rgb * (smoothstep(0.9994, 0.9998, disc) * 2.0 + pow(disc, 90.0) * 0.25);
    // Dithering: hides the bands of a long gradient.
    float grain = fract(52.9829189 * fract(dot(gl_FragCoord.xy, vec2(0.06711056, 0.00583715))));
    result = vec4(seen(color) + (grain - 0.5) / 255.0, 1.0);
#endif
}
