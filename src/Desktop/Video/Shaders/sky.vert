#ifdef VERTEX_LIGHT
// Strips over the whole screen, coloured at their corners: the colours only change upwards, and slowly.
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
    // One triangle over the whole screen, behind everything.
    vec2 corner = vec2(gl_VertexID == 2 ? 3.0 : -1.0, gl_VertexID == 1 ? 3.0 : -1.0);
    vec4 far = fromScreen * vec4(corner, 1.0, 1.0);
    way = far.xyz / far.w - eye.xyz;
    gl_Position = vec4(corner, 1.0, 1.0);
}
#endif
