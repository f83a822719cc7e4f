/*
 * Collects the quads of particles and ribbons in an array on the CPU, then sends them to OpenGL in
 * one go. For each picture, Begin resets the count, Add appends quads for each renderer, Upload
 * copies them, and Draw shows a range of them. Squares before and after an Add gives the range
 * that belongs to that renderer. The index buffer holds the same pattern for every quad, so it is
 * only rewritten when more quads are needed than it covers.
 */
using System.Runtime.InteropServices;
using Duskroll.Engine.Drawing;
using Silk.NET.OpenGL;

namespace Duskroll.Desktop.Video;

/// <summary>Vertex buffer of particles and ribbons, as quads that face the camera. Rebuilt for every picture.</summary>
internal sealed unsafe class BillboardBuffer : IDisposable
{
    private readonly GL _gl;
    private readonly uint _array;
    private readonly uint _vertices;
    private readonly uint _indices;
    private Corner[] _corners = new Corner[4096];
    /// <summary>
    /// Number of quads that the index buffer covers; 0 until the first upload with quads.
    /// </summary>
    private int _indexedSquares;

    public BillboardBuffer(GL gl)
    {
        _gl = gl;
        _array = gl.GenVertexArray();
        _vertices = gl.GenBuffer();
        _indices = gl.GenBuffer();
        // The vertex array records the index buffer and attributes bound after it, so Draw has to
        // bind nothing else.
        gl.BindVertexArray(_array);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, _vertices);
        gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, _indices);
        for (var i = 0u; i < 3; i++)
            gl.EnableVertexAttribArray(i);
        gl.VertexAttribPointer(0, 3, VertexAttribPointerType.Float, false, (uint)sizeof(Corner), (void*)0);
        gl.VertexAttribPointer(1, 2, VertexAttribPointerType.Float, false, (uint)sizeof(Corner), (void*)12);
        // Normalised: the shader gets each colour byte as 0 to 1.
        gl.VertexAttribPointer(2, 4, VertexAttribPointerType.UnsignedByte, true, (uint)sizeof(Corner), (void*)20);
    }

    /// <summary>Number of quads added so far.</summary>
    public int Squares { get; private set; }

    /// <summary>
    /// Keeps the array at its size; new quads overwrite the old ones.
    /// </summary>
    public void Begin() => Squares = 0;

    /// <summary>Adds the renderer's quads. <paramref name="margin"/> is the texture's transparent border, which is cut off to save fill
    /// rate.</summary>
    public void Add(Renderer renderer, Color tint, in Matrix4x4 view, float margin)
    {
        if (renderer is ParticleEffect effect)
            AddParticles(effect, tint, view, margin);
        else if (renderer is RibbonRenderer ribbon)
            AddRibbon(ribbon, tint, view);
    }

    public void Upload()
    {
        if (Squares == 0)
            return;
        _gl.BindVertexArray(_array);
        _gl.BindBuffer(BufferTargetARB.ArrayBuffer, _vertices);
        fixed (Corner* data = _corners)
            _gl.BufferData(BufferTargetARB.ArrayBuffer, (nuint)(Squares * 4 * sizeof(Corner)), data, BufferUsageARB.StreamDraw);
        // Leaves room to grow: 1500 quads index 3000, so the next rewrite comes only beyond that.
        // Index relies on the vertex array bound above.
        if (_indexedSquares < Squares)
            Index(Math.Max(1024, Squares * 2));
    }

    public void Draw(int first, int squares)
    {
        _gl.BindVertexArray(_array);
        // Both arguments count quads: first = 3 skips 18 indices, or 72 bytes.
        _gl.DrawElements(PrimitiveType.Triangles, (uint)(squares * 6), DrawElementsType.UnsignedInt, (void*)(first * 6 * sizeof(int)));
    }

    public void Dispose()
    {
        _gl.DeleteVertexArray(_array);
        _gl.DeleteBuffer(_vertices);
        _gl.DeleteBuffer(_indices);
    }

    private void AddParticles(ParticleEffect effect, Color tint, in Matrix4x4 view, float margin)
    {
        var world = effect.StaysInWorld ? Matrix4x4.Identity : effect.Object.World;
        // Only the object's x axis sets the size, so uneven scaling doesn't distort particles.
        var scale = effect.StaysInWorld ? 1 : new Vector3(world.M11, world.M12, world.M13).Length();
        // The columns of the view's rotation are the camera's axes in the world. Undoing its
        // translation along them gives the eye: an unturned camera at z = 5 has M43 = -5, hence
        // eye (0, 0, 5).
        var right = new Vector3(view.M11, view.M21, view.M31);
        var up = new Vector3(view.M12, view.M22, view.M32);
        var back = new Vector3(view.M13, view.M23, view.M33);
        var eye = -((right * view.M41) + (up * view.M42) + (back * view.M43));
        var isGlow = effect.Material?.Shader == Shader.Glow;
        foreach (ref readonly var particle in effect.Particles)
        {
            var progress = particle.Progress;
            var half = particle.Size * scale * Along(effect.Growth, progress) / 2;
            var color = (Along(effect.Colors, progress) * tint).Bytes;
            // The top byte is alpha; invisible particles take no quad.
            if (half <= 0 || color >> 24 == 0)
                continue;
            var place = effect.StaysInWorld ? particle.Position : Vector3.Transform(particle.Position, world);
            Vector3 x, y;
            // Stretched particles lie along their velocity, but are never shorter than wide. With
            // Stretch 0.1, size 0.4 and speed 10, the quad is 0.4 wide and 1 long; at speed 2 it
            // is a square. A particle flying straight at the camera has no direction across, so
            // the camera's axis replaces it.
            if (effect.Stretch > 0)
            {
                var way = effect.StaysInWorld ? particle.Velocity : Vector3.TransformNormal(particle.Velocity, world);
                var across = Vector3.Cross(way, back);
                x = across.LengthSquared() > 1e-8f ? Vector3.Normalize(across) * half : right * half;
                y = way * (effect.Stretch / 2);
                if (y.LengthSquared() < half * half)
                    y = y.LengthSquared() > 1e-8f ? Vector3.Normalize(y) * half : up * half;
            }
            else
            {
                var (sin, cos) = MathF.SinCos(particle.Turn * Maths.ToRadians);
                x = ((right * cos) + (up * sin)) * half;
                y = ((up * cos) - (right * sin)) * half;
            }
            (x, y) = (x * (1 - (2 * margin)), y * (1 - (2 * margin)));
            // With half = 0.5 at a distance of 5, nearer is 0.9: the quad moves to 4.5 and shrinks
            // by the same factor. The limit of 0.5 keeps it from passing the eye.
            if (isGlow)
            {
                // Glow is moved towards the camera at the same size on the screen, so that walls behind it don't cut it off; at most a
                // metre, so that it doesn't shine through thin walls.
                var nearer = 1 - MathF.Min(MathF.Min(half, 1) / Vector3.Distance(eye, place), 0.5f);
                (place, x, y) = (Vector3.Lerp(eye, place, nearer), x * nearer, y * nearer);
            }
            // A margin of 0.1 has shrunk the quad to 0.8, and AddSquare cuts the texture to 0.1 to
            // 0.9, so the image keeps its scale.
            AddSquare(place - x - y, place - x + y, place + x + y, place + x - y, color, color, margin);
        }
    }

    private void AddRibbon(RibbonRenderer ribbon, Color tint, in Matrix4x4 view)
    {
        // One point makes no strip, and would divide by zero below.
        if (ribbon.Count < 2)
            return;
        var back = new Vector3(view.M13, view.M23, view.M33);
        var (left, right, color) = (default(Vector3), default(Vector3), 0u);
        // Runs from the oldest point to the newest. Each point after the first closes a quad that
        // starts at the previous edge, so neighbours share corners and leave no gap.
        for (var i = 0; i < ribbon.Count; i++)
        {
            var point = ribbon[i];
            // The newest segment may be too short for a direction of its own.
            var way = ribbon[Math.Min(i + 1, ribbon.Count - 1)] - ribbon[Math.Max(Math.Min(i - 1, ribbon.Count - 3), 0)];
            // Of five points, the last two both take their direction from the third to the fifth.
            // A fixed Normal sets the ribbon's plane; otherwise it turns to the camera.
            var across = Vector3.Cross(way, ribbon.Normal ?? back);
            var newness = i / (float)(ribbon.Count - 1);
            var half = float.Lerp(ribbon.EndWidth, ribbon.Width, newness) / 2;
            // Without a direction, the edge shrinks to the point itself, since normalising zero
            // would give NaN.
            across = across.LengthSquared() > 1e-10f ? Vector3.Normalize(across) * half : default;
            var nextColor = (Color.Lerp(ribbon.EndColor, ribbon.Color, newness) * tint).Bytes;
            if (i > 0)
                AddSquare(left, point + across, point - across, right, color, nextColor);
            (left, right, color) = (point + across, point - across, nextColor);
        }
    }

    /// <summary>The corners in order; the texture's lower edge is between the first and the last.</summary>
    private void AddSquare(Vector3 a, Vector3 b, Vector3 c, Vector3 d, uint color, uint farColor, float margin = 0)
    {
        // Doubling once is enough, since a call adds just four corners. It must precede the span,
        // which would otherwise point into the old array.
        if ((Squares + 1) * 4 > _corners.Length)
            Array.Resize(ref _corners, _corners.Length * 2);
        var corners = _corners.AsSpan(Squares++ * 4, 4);
        corners[0] = new Corner(a, new Vector2(margin, margin), color);
        corners[1] = new Corner(b, new Vector2(margin, 1 - margin), farColor);
        corners[2] = new Corner(c, new Vector2(1 - margin, 1 - margin), farColor);
        corners[3] = new Corner(d, new Vector2(1 - margin, margin), color);
    }

    /// <summary>
    /// Splits each quad into two triangles along the diagonal from its first to its third corner:
    /// quad 1 becomes 4, 5, 6 and 4, 6, 7.
    /// </summary>
    private void Index(int squares)
    {
        var indices = new int[squares * 6];
        for (var i = 0; i < squares; i++)
        {
            var (at, corner) = (i * 6, i * 4);
            (indices[at], indices[at + 1], indices[at + 2]) = (corner, corner + 1, corner + 2);
            (indices[at + 3], indices[at + 4], indices[at + 5]) = (corner, corner + 2, corner + 3);
        }
        fixed (int* data = indices)
            _gl.BufferData(BufferTargetARB.ElementArrayBuffer, (nuint)(indices.Length * sizeof(int)), data, BufferUsageARB.StaticDraw);
        _indexedSquares = squares;
    }

    /// <summary>
    /// Interpolates between evenly spaced values, for t from 0 to 1: with three values, t = 0.75
    /// gives place 1.5, halfway between the second and third. An empty array gives the neutral
    /// factor 1.
    /// </summary>
    private static float Along(float[] values, float t)
    {
        if (values.Length == 0)
            return 1;
        var place = t * (values.Length - 1);
        var index = Math.Min((int)place, values.Length - 1);
        return float.Lerp(values[index], values[Math.Min(index + 1, values.Length - 1)], place - index);
    }

    private static Color Along(Color[] values, float t)
    {
        if (values.Length == 0)
            return Color.White;
        var place = t * (values.Length - 1);
        var index = Math.Min((int)place, values.Length - 1);
        return Color.Lerp(values[index], values[Math.Min(index + 1, values.Length - 1)], place - index);
    }

    /// <summary>
    /// The order and sizes of the fields, 12 + 8 + 4 bytes, must match the attribute offsets in the
    /// constructor.
    /// </summary>
    [StructLayout(LayoutKind.Sequential)]
    private readonly record struct Corner(Vector3 Place, Vector2 Uv, uint Color);
}
