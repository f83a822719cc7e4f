// Post-processing: copies a picture to the window, or applies camera effects.
uniform sampler2D picture;
uniform sampler2D former;
uniform vec4 area;    // the camera's viewport: lower left corner and size, 0 to 1
uniform vec4 amounts; // motion, radial and plain blur; the target's width in pixels

out vec4 result;

vec3 read(vec2 at)
{
    return texture(picture, clamp(at, area.xy, area.xy + area.zw)).rgb;
}

#ifdef SMOOTH
float brightness(vec3 color)
{
    return dot(color, vec3(0.3, 0.59, 0.11));
}

vec3 pixel(ivec2 at)
{
    return texelFetch(picture, clamp(at, ivec2(0), textureSize(picture, 0) - 1), 0).rgb;
}

// Edge smoothing (FXAA): blurs along edges between light and dark.
vec3 smoothed(vec2 at)
{
    vec2 size = vec2(textureSize(picture, 0));
    ivec2 here = ivec2(at * size);
    vec3 color = pixel(here);
    vec3 around[4] = vec3[](pixel(here + ivec2(-1, -1)), pixel(here + ivec2(1, -1)), pixel(here + ivec2(-1, 1)), pixel(here + ivec2(1, 1)));
    vec4 light = vec4(brightness(around[0]), brightness(around[1]), brightness(around[2]), brightness(around[3]));
    float own = brightness(color);
    float least = min(min(light.x, light.y), min(light.z, light.w));
    float most = max(max(light.x, light.y), max(light.z, light.w));
    if (max(most, own) - min(least, own) < max(0.03, most * 0.06))
        return color;
    vec2 along = vec2(light.z + light.w - light.x - light.y, light.x + light.z - light.y - light.w);
    along /= min(abs(along.x), abs(along.y)) + max(dot(light, vec4(0.125)), 0.008);
    along = clamp(along, -8.0, 8.0) / size;
    vec3 near = 0.5 * (texture(picture, at - along / 6.0).rgb + texture(picture, at + along / 6.0).rgb);
    vec3 wide = 0.5 * near + 0.25 * (texture(picture, at - along * 0.5).rgb + texture(picture, at + along * 0.5).rgb);
    // The wide blur may have reached another edge.
    float reached = brightness(wide);
    color = reached < min(least, own) || reached > max(most, own) ? near : wide;
    // A speck, or a line thinner than a pixel.
    return own < least || own > most ? mix(color, (around[0] + around[1] + around[2] + around[3]) * 0.25, 0.25) : color;
}
#endif

void main()
{
    vec2 size = vec2(amounts.w, amounts.w * float(textureSize(picture, 0).y) / float(textureSize(picture, 0).x));
    vec2 at = gl_FragCoord.xy / size;
#ifdef SMOOTH
    vec3 color = smoothed(at);
#else
    vec3 color = texture(picture, at).rgb;
#endif
#ifdef RADIAL
    vec2 outwards = (at - area.xy - area.zw * 0.5) * amounts.y * 0.12;
    for (int i = 1; i < 8; i++)
        color += read(at - outwards * (float(i) / 7.0));
    color /= 8.0;
#endif
#ifdef BLUR
    vec2 spread = vec2(size.y / size.x, 1.0) * area.w * amounts.z * 0.006;
    for (int i = 0; i < 12; i++)
    {
        float turn = float(i) * 2.39996;
        color += read(at + vec2(cos(turn), sin(turn)) * spread * sqrt(float(i) / 12.0 + 0.05));
    }
    color /= 13.0;
#endif
#ifdef MOTION
    color = mix(color, texture(former, at).rgb, amounts.x);
#endif
    result = vec4(color, 1.0);
}
