#ifdef VERTEX_LIGHT
in vec3 shade;
#else
in vec3 way;
#endif

out vec4 result;

void main()
{
#ifdef VERTEX_LIGHT
    result = vec4(shade, 1.0);
#else
    vec3 direction = normalize(way);
    vec3 color = skyColor(direction);
    float disc = max(dot(direction, sunWay.xyz), 0.0);
    color += sun.rgb * (smoothstep(0.9994, 0.9998, disc) * 2.0 + pow(disc, 90.0) * 0.25);
    // Bands of a long gradient vanish behind a grain finer than one step of the screen.
    float grain = fract(52.9829189 * fract(dot(gl_FragCoord.xy, vec2(0.06711056, 0.00583715))));
    result = vec4(seen(color) + (grain - 0.5) / 255.0, 1.0);
#endif
}
