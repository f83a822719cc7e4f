layout(location = 0) in vec3 position;
layout(location = 1) in vec4 normal;
layout(location = 2) in vec2 uv;
layout(location = 3) in vec2 uv2;
layout(location = 4) in vec4 color;
layout(location = 5) in vec4 worldX;
layout(location = 6) in vec4 worldY;
layout(location = 7) in vec4 worldZ;

out vec3 place;
out vec3 facing;
out vec4 tint;
out vec2 at;
out vec2 at2;
#ifdef VERTEX_LIGHT
out vec3 light;
#endif

void main()
{
    vec4 p = vec4(position, 1.0);
    place = vec3(dot(worldX, p), dot(worldY, p), dot(worldZ, p));
    // A stretched axis flattens the normal along it.
    vec3 stretch = worldX.xyz * worldX.xyz + worldY.xyz * worldY.xyz + worldZ.xyz * worldZ.xyz;
    vec3 n = normal.xyz / stretch;
    facing = normalize(vec3(dot(worldX.xyz, n), dot(worldY.xyz, n), dot(worldZ.xyz, n)));
    tint = color;
    at = uv;
    at2 = uv2;
#ifdef VERTEX_LIGHT
    light = sun.rgb * max(dot(facing, sunWay.xyz), 0.0) + mix(bounce.rgb, ambient.rgb, facing.y * 0.5 + 0.5);
#endif
    gl_Position = toScreen * vec4(place, 1.0);
}
