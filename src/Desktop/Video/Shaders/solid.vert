layout(location = 0) in vec3 position;
layout(location = 1) in vec4 normal;
layout(location = 2) in vec2 uv;
layout(location = 3) in vec2 uv2;
layout(location = 4) in vec4 color;
layout(location = 5) in vec4 worldX;
layout(location = 6) in vec4 worldY;
layout(location = 7) in vec4 worldZ;

#if defined(PATTERN) || defined(DECAL)
#define PAINTED
#endif
#if defined(MAP) || defined(PAINTED)
#define MAPS
#endif

#ifdef VERTEX_LIGHT
uniform vec4 surface[8];

// The pixel's colour is the map's value × times + plus.
out vec3 times;
#ifdef FADE
out vec3 spot;
#endif
#ifdef WIDE
out vec3 way;
out vec3 mist;
#endif
#ifdef MAPS
out vec3 plus;
out vec2 at;
#ifdef PAINTED
out vec4 tint;
out vec2 at2;
#endif
#endif
#else
out vec3 place;
out vec3 facing;
out vec4 tint;
out vec2 at;
out vec2 at2;
#ifdef SHADOW
out vec3 shade;
#endif
#if defined(HAZE) && !defined(WIDE)
uniform vec4 surface[8];

out vec4 mist;
#endif
#endif

void main()
{
    vec4 p = vec4(position, 1.0);
    // Normals transform by the inverse transpose: along a stretched axis they get shorter.
    vec3 stretch = worldX.xyz * worldX.xyz + worldY.xyz * worldY.xyz + worldZ.xyz * worldZ.xyz;
    vec3 n = normal.xyz / stretch;
#ifdef VERTEX_LIGHT
    vec3 place = vec3(dot(worldX, p), dot(worldY, p), dot(worldZ, p));
#ifdef FADE
    spot = place;
#endif
    vec3 facing = normalize(vec3(dot(worldX.xyz, n), dot(worldY.xyz, n), dot(worldZ.xyz, n)));
    vec3 light = sun.rgb * max(dot(facing, sunWay.xyz), 0.0) + mix(bounce.rgb, ambient.rgb, facing.y * 0.5 + 0.5);
    vec3 base = surface[0].rgb * color.rgb;
    vec3 glow = surface[1].rgb * surface[1].rgb;
    float far = 0.0;
#ifdef WIDE
    way = place - eye.xyz;
    vec3 hazy = hazeColor(normalize(way));
    mist = hazy * (1.2 - 0.25 * hazy);
#elif defined(HAZE)
    vec3 way = place - eye.xyz;
    far = dot(way, way);
    far *= surface[6].y / (far + haze.x);
#endif
#ifdef MAPS
#ifdef PAINTED
    tint = vec4(base, color.a);
    at2 = uv2;
#else
    light *= base * base;
#endif
    // Tone mapping isn't linear in the map's value; it is approximated by its tangent at the middle value.
    vec3 middle = min(mix(light * 0.25 + glow, horizon.rgb, far), vec3(2.0));
    vec3 bright = max(seen(middle), vec3(0.01));
    times = 0.5 * (1.0 - far) * light * (1.2 - 0.5 * middle) / bright;
    plus = bright - 0.5 * times;
    at = uv;
#else
    times = seen(mix(base * base * light + glow, horizon.rgb, far));
#endif
#else
    place = vec3(dot(worldX, p), dot(worldY, p), dot(worldZ, p));
    facing = normalize(vec3(dot(worldX.xyz, n), dot(worldY.xyz, n), dot(worldZ.xyz, n)));
#ifdef SHADOW
    // Normal offset against shadow acne, larger at grazing angles.
    shade = (toShadow * vec4(place + facing * (0.12 - 0.10 * max(dot(facing, sunWay.xyz), 0.0)), 1.0)).xyz;
#endif
#if defined(HAZE) && !defined(WIDE)
    vec3 way = place - eye.xyz;
    float far2 = dot(way, way);
    mist = vec4(hazeColor(way * inversesqrt(far2)), haze.y * surface[6].y * far2 / (far2 + haze.x));
#endif
    tint = color;
    at = uv;
    at2 = uv2;
#endif
    gl_Position = toScreen * vec4(place, 1.0);
}
