// Particles and ribbons, whose vertices are in world coordinates.
layout(location = 0) in vec3 position;
layout(location = 1) in vec2 uv;
layout(location = 2) in vec4 color;

out vec2 at;
out vec4 tint;
out float clearness;

void main()
{
    at = uv;
    tint = color;
    vec3 way = position - eye.xyz;
    float far2 = dot(way, way);
    clearness = 1.0 - haze.y * far2 / (far2 + haze.x);
    gl_Position = toScreen * vec4(position, 1.0);
}
