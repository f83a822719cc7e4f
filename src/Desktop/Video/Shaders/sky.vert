#ifdef VERTEX_LIGHT
// A coarse grid over the whole screen with vertex colours, since the sky's colours change slowly.
uniform vec2 cells;

out vec3 shade;

void main()
{
    vec2 corner = vec2(gl_VertexID / 2, gl_InstanceID + gl_VertexID % 2) / cells * 2.0 - 1.0;
    vec4 far = fromScreen * vec4(corner, 1.0, 1.0);
    shade = seen(skyColor(normalize(far.xyz / far.w - eye.xyz)));
    gl_Position = vec4(corner, 1.0, 1.0);
}
#else
out vec3 way;

void main()
{
    // One triangle that covers the whole screen.
    vec2 corner = vec2(gl_VertexID == 2 ? 3.0 : -1.0, gl_VertexID == 1 ? 3.0 : -1.0);
    vec4 far = fromScreen * vec4(corner, 1.0, 1.0);
    way = far.xyz / far.w - eye.xyz;
    gl_Position = vec4(corner, 1.0, 1.0);
}
#endif
