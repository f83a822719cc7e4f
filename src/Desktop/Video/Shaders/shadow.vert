layout(location = 0) in vec3 position;
layout(location = 5) in vec4 worldX;
layout(location = 6) in vec4 worldY;
layout(location = 7) in vec4 worldZ;

void main()
{
    vec4 p = vec4(position, 1.0);
    gl_Position = toScreen * vec4(dot(worldX, p), dot(worldY, p), dot(worldZ, p), 1.0);
}
