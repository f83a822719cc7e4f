layout(location = 0) in vec3 position;
layout(location = 1) in vec4 normal;
layout(location = 4) in vec4 color;
layout(location = 5) in vec4 worldX;
layout(location = 6) in vec4 worldY;
layout(location = 7) in vec4 worldZ;

uniform vec2 width; // of the line, in clip space

// Widens the mesh by the same number of pixels at any distance. Vertices with alpha 0 are too thin for an outline and stay.
void main()
{
    vec4 p = vec4(position, 1.0);
    vec3 stretch = worldX.xyz * worldX.xyz + worldY.xyz * worldY.xyz + worldZ.xyz * worldZ.xyz;
    vec3 n = normal.xyz / stretch;
    vec3 place = vec3(dot(worldX, p), dot(worldY, p), dot(worldZ, p));
    vec3 facing = vec3(dot(worldX.xyz, n), dot(worldY.xyz, n), dot(worldZ.xyz, n));
    gl_Position = toScreen * vec4(place, 1.0);
    vec2 way = (toScreen * vec4(facing, 0.0)).xy / width;
    gl_Position.xy += way / max(length(way), 0.000001) * width * min(color.a * 2.0, 1.0) * gl_Position.w;
    // Moved back a little, so that the outline surrounds the whole object and doesn't show between its parts.
    vec4 behind = toScreen * vec4(place + normalize(place - eye.xyz) * 1.5, 1.0);
    gl_Position.z = behind.z / behind.w * gl_Position.w;
}
