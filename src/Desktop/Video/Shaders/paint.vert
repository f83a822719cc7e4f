// The interface: positions in window pixels from the lower left, texture coordinates in pixels of the atlas page.
layout(location = 0) in vec2 position;
layout(location = 1) in vec2 texel;
layout(location = 2) in vec4 color;

uniform vec4 sizes; // window, atlas page

out vec2 at;
out vec4 tint;

void main()
{
    at = texel / sizes.zw;
    tint = color;
    gl_Position = vec4(position / sizes.xy * 2.0 - 1.0, 0.0, 1.0);
}
