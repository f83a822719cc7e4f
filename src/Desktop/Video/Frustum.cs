using Duskroll.Engine.Drawing;

namespace Duskroll.Desktop.Video;

/// <summary>What a camera can see: six planes that look inwards.</summary>
internal readonly struct Frustum(in Matrix4x4 m)
{
    private readonly Vector4 _left = new(m.M14 + m.M11, m.M24 + m.M21, m.M34 + m.M31, m.M44 + m.M41);
    private readonly Vector4 _right = new(m.M14 - m.M11, m.M24 - m.M21, m.M34 - m.M31, m.M44 - m.M41);
    private readonly Vector4 _bottom = new(m.M14 + m.M12, m.M24 + m.M22, m.M34 + m.M32, m.M44 + m.M42);
    private readonly Vector4 _top = new(m.M14 - m.M12, m.M24 - m.M22, m.M34 - m.M32, m.M44 - m.M42);
    private readonly Vector4 _near = new(m.M13, m.M23, m.M33, m.M43);
    private readonly Vector4 _far = new(m.M14 - m.M13, m.M24 - m.M23, m.M34 - m.M33, m.M44 - m.M43);

    public bool Sees(in Bounds bounds) =>
        Touches(_near, bounds) && Touches(_left, bounds) && Touches(_right, bounds)
        && Touches(_bottom, bounds) && Touches(_top, bounds) && Touches(_far, bounds);

    private static bool Touches(Vector4 plane, in Bounds bounds) =>
        Vector4.Dot(plane, new Vector4(bounds.Center, 1)) + Vector3.Dot(
            Vector3.Abs(new Vector3(plane.X, plane.Y, plane.Z)), bounds.Extents) >= 0;
}
