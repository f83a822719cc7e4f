// The finished picture of the world, changed on its way to the window.
in vec2 at;

uniform sampler2D picture;
uniform sampler2D former;
uniform vec4 amounts; // motion, radial, blur, height by width

out vec4 result;

void main()
{
    vec3 color = texture(picture, at).rgb;
#ifdef RADIAL
    vec2 outwards = (at - 0.5) * amounts.y * 0.12;
    for (int i = 1; i < 8; i++)
        color += texture(picture, at - outwards * (float(i) / 7.0)).rgb;
    color /= 8.0;
#endif
#ifdef BLUR
    vec2 spread = vec2(amounts.w, 1.0) * amounts.z * 0.006;
    for (int i = 0; i < 12; i++)
    {
        float turn = float(i) * 2.39996;
        color += texture(picture, at + vec2(cos(turn), sin(turn)) * spread * sqrt(float(i) / 12.0 + 0.05)).rgb;
    }
    color /= 13.0;
#endif
#ifdef MOTION
    color = mix(color, texture(former, at).rgb, amounts.x);
#endif
    result = vec4(color, 1.0);
}
