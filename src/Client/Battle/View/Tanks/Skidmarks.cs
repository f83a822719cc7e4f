/*
 * Turns pairs of track positions into a strip of quads per track. AddSkidMark only fills the next
 * slot of both ring buffers and sets a flag; OnAfterFrame then copies the buffers into the shared
 * mesh, left track first. Init builds the arrays once a MapInfo exists, and marks added before
 * that are dropped. Slots, arrays and vertex offsets all depend on MaxMarksPerTrack, so it must
 * not change after Init has used it.
 */
using System.Collections;
using Duskroll.Battle.Sim;
using Duskroll.Engine.Drawing;

namespace Duskroll.Battle.View.Tanks;

/// <summary>Skid marks of both tracks: a single mesh of fading quads in a ring buffer.</summary>
public sealed class Skidmarks : Component
{
    private const float FreshLifeTime = 3;

    /// <summary>Squared distance above which two marks aren't connected.</summary>
    private const float MaxGap = 1;

    private readonly MeshRenderer _renderer = new() { CastsShadow = false };
    private Track _left;
    private Track _right;
    private int _numMarks;
    private bool _updated;
    private bool _initialized;

    public override AfterFramePlace AfterFramePlace => AfterFramePlace.Meshes;

    public int MaxMarksPerTrack { get; set; } = 100;

    public float MarkWidth { get; set; } = 0.5f;

    /// <summary>Height of the marks above the given positions, in metres.</summary>
    public float LeftGroundOffset { get; set; } = 0.05f;

    public float RightGroundOffset { get; set; } = 0.05f;

    /// <summary>Adds a quad to each track, connected to the previous one.</summary>
    public void AddSkidMark(Vector3 leftPos, Vector3 rightPos, Vector3 leftDeltaPos, Vector3 rightDeltaPos, Vector3 normal)
    {
        if (!_initialized)
            return;
        // _numMarks counts all marks ever added. With 100 per track, mark number 100 overwrites
        // slot 0 and joins the one in slot 99.
        var slot = _numMarks % MaxMarksPerTrack;
        // Abs keeps the index valid for the very first mark, which looks at the still empty slot
        // 1.
        var previous = Math.Abs(_numMarks - 1) % MaxMarksPerTrack;
        var left = MakeSection(leftPos + (normal * LeftGroundOffset), leftDeltaPos, normal);
        var right = MakeSection(rightPos + (normal * RightGroundOffset), rightDeltaPos, normal);
        // Measured on the left track only.
        var isBroken = Vector3.DistanceSquared(left.LeftA, _left.Sections[previous].LeftA) > MaxGap;
        // A broken strip joins the mark to itself: both edges coincide, the quad has no area, and
        // the next mark continues from it.
        _left.Sections[slot] = Join(left, isBroken ? left : _left.Sections[previous]);
        _right.Sections[slot] = Join(right, isBroken ? right : _right.Sections[previous]);
        _updated = true;
        _numMarks++;
    }

    protected override void Build() => Components.Add(_renderer);

    protected override void OnStart() => StartRoutine(Init());

    protected override void OnAfterFrame()
    {
        // Lifetimes drop only in Write, so they count just the frames in which a mark was added.
        if (!_updated || _renderer.Mesh is not { } mesh)
            return;
        _updated = false;
        Write(_left, mesh, 0);
        Write(_right, mesh, MaxMarksPerTrack * 4);
        mesh.Changed();
    }

    /// <summary>Waits a frame, so that the creator can set the properties, and then for the map.</summary>
    private IEnumerator Init()
    {
        yield return null;
        MapInfo? map;
        while ((map = Utils.FindTypeTag<MapInfo>()) == null)
            yield return Wait.Seconds(0.1f);
        InitArrays(_renderer.Mesh ??= new Mesh("Skid marks"));
        _renderer.Material = map.SkidMaterial;
        // Set last, because the tracks have no sections before InitArrays.
        _initialized = true;
    }

    private void InitArrays(Mesh mesh)
    {
        var quads = MaxMarksPerTrack * 2;
        (_left, _right) = (new Track(MaxMarksPerTrack), new Track(MaxMarksPerTrack));
        mesh.Vertices = new Vector3[quads * 4];
        mesh.Colors = new Color[quads * 4];
        // Corners 0 to 3 get (0, 0), (1, 0), (0, 1) and (1, 1): U runs from left to right, V from
        // the previous edge to the new one. Write fills the corners in this order.
        mesh.Uvs = [.. Enumerable.Range(0, quads * 4).Select(i => new Vector2(i % 2, i / 2 % 2))];
        mesh.Triangles =
            [.. Enumerable.Range(0, quads).Select(quad => quad * 4).SelectMany(v => (int[])[v, v + 2, v + 1, v + 2, v + 3, v + 1])];
    }

    private void Write(Track track, Mesh mesh, int first)
    {
        // By reference, so that the reduced lifetime stays in the buffer.
        foreach (ref var section in track.Sections.AsSpan())
        {
            section.LifeTime = MathF.Max(0, section.LifeTime - Clock.Delta);
            var vertices = mesh.Vertices.AsSpan(first, 4);
            (vertices[0], vertices[1], vertices[2], vertices[3]) = (section.LeftB, section.RightB, section.LeftA, section.RightA);
            mesh.Colors.AsSpan(first, 4).Fill(Color.Black.Fade(section.LifeTime / FreshLifeTime));
            first += 4;
        }
    }

    private MarkSection MakeSection(Vector3 centre, Vector3 way, Vector3 normal)
    {
        // Driving along +Z with the normal up gives (-1, 0, 0), so a width of 0.5 puts the left
        // corner at X - 0.25. Without movement the product is zero and can't be normalized; both
        // corners then fall on the centre.
        var across = Vector3.Cross(way, normal);
        across = across.LengthSquared() > 1e-12f ? Vector3.Normalize(across) * (MarkWidth / 2) : Vector3.Zero;
        return new MarkSection { LeftA = centre + across, RightA = centre - across, LifeTime = FreshLifeTime };
    }

    private static MarkSection Join(MarkSection mark, in MarkSection before)
    {
        (mark.LeftB, mark.RightB) = (before.LeftA, before.RightA);
        return mark;
    }

    /// <summary>A quad between its own edge (A) and that of the previous mark (B).</summary>
    private struct MarkSection
    {
        public Vector3 LeftA, RightA;
        public Vector3 LeftB, RightB;
        public float LifeTime;
    }

    /// <summary>Ring buffer with the quads of a track.</summary>
    private readonly struct Track(int length)
    {
        /// <summary>
        /// Unused slots have all corners at the origin and thus no area, so they don't show despite
        /// their full lifetime.
        /// </summary>
        public MarkSection[] Sections { get; } = [.. Enumerable.Repeat(new MarkSection { LifeTime = FreshLifeTime }, length)];
    }
}
