/*
 * Tests bounding boxes against six planes taken from the columns of a matrix that transforms row
 * vectors to clip space. Sees rejects a box as soon as it lies wholly outside one plane, so a box
 * beside a corner of the frustum may still pass. The planes aren't normalised, as only the sign of
 * the result counts.
 */
using Duskroll.Engine.Drawing;

namespace Duskroll.Desktop.Video;

/// <summary>View frustum for culling: six planes that face inwards.</summary>
internal readonly struct Frustum(in Matrix4x4 m)
{
    /// <summary>
    /// From clip x &gt;= -w follows x + w &gt;= 0: column 4 plus column 1.
    /// </summary>
    private readonly Vector4 _left = new(m.M14 + m.M11, m.M24 + m.M21, m.M34 + m.M31, m.M44 + m.M41);
    private readonly Vector4 _right = new(m.M14 - m.M11, m.M24 - m.M21, m.M34 - m.M31, m.M44 - m.M41);
    private readonly Vector4 _bottom = new(m.M14 + m.M12, m.M24 + m.M22, m.M34 + m.M32, m.M44 + m.M42);
    private readonly Vector4 _top = new(m.M14 - m.M12, m.M24 - m.M22, m.M34 - m.M32, m.M44 - m.M42);
    /// <summary>
    /// Depth starts at 0 instead of -w, so column 3 alone is enough.
    /// </summary>
    private readonly Vector4 _near = new(m.M13, m.M23, m.M33, m.M43);
    private readonly Vector4 _far = new(m.M14 - m.M13, m.M24 - m.M23, m.M34 - m.M33, m.M44 - m.M43);

    /// <summary>True when a bounding box is visible, anywhere along a movement by <paramref name="way"/>.</summary>
    public bool Sees(in Bounds bounds, Vector3 way = default) =>
        Touches(_near, bounds, way) && Touches(_left, bounds, way) && Touches(_right, bounds, way)
        && Touches(_bottom, bounds, way) && Touches(_top, bounds, way) && Touches(_far, bounds, way);

    private static bool Touches(Vector4 plane, in Bounds bounds, Vector3 way)
    {
        // Takes the box's innermost corner. For the plane x >= 0, centre -3 and extent 2 give -1,
        // outside; a movement of 2 inwards raises it to 1. Movement outwards adds nothing, as the
        // start counts too.
        var inwards = new Vector3(plane.X, plane.Y, plane.Z);
        return Vector3.Dot(inwards, bounds.Center) + plane.W + Vector3.Dot(Vector3.Abs(inwards), bounds.Extents)
            + MathF.Max(0, Vector3.Dot(inwards, way)) >= 0;
    }
}
