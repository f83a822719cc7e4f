// A finished picture on its way to the window, or through a camera's effects.
uniform sampler2D picture;
uniform sampler2D former;
uniform vec4 area;    // the part of the picture that is drawn: lower left corner and size, 0 to 1
uniform vec4 amounts; // motion, radial and plain blur; the target's width in pixels

out vec4 result;

vec3 read(vec2 at)
{
    return texture(picture, clamp(at, area.xy, area.xy + area.zw)).rgb;
}

void main()
{
    vec2 size = vec2(amounts.w, amounts.w * float(textureSize(picture, 0).y) / float(textureSize(picture, 0).x));
    vec2 at = gl_FragCoord.xy / size;
    vec3 color = texture(picture, at).rgb;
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
