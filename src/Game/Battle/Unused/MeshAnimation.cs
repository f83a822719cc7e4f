/*
 * Plays a sequence of meshes by blending two neighbouring frames into one mesh of its own, which
 * OnCreated hands to the renderer. Play and PlayReverse set the direction and the starting
 * position. OnFrame first draws the current position, then advances it and applies the repeat
 * mode, which may wrap it, stop it or turn it round.
 */
using Duskroll.Battle.Maps.Motion;
using Duskroll.Engine.Drawing;

namespace Duskroll.Battle.Unused;

/// <summary>Morphs between meshes with the same number of vertices, for example for cloth.</summary>
public sealed class MeshAnimation(params Mesh[] frames) : Component
{
    private readonly Mesh _animatedMesh = new("AnimatedMesh");
    /// <summary>
    /// Counted in frames, not seconds: 2.25 is a quarter of the way from frame 2 to frame 3.
    /// </summary>
    private float _time;

    /// <summary>1 forwards, -1 backwards, 0 stopped.</summary>
    private int _playDirection;

    public enum Mode { Once, Loop, PingPong }

    public float FramesPerSecond { get; init; } = 30;

    public bool PlayOnAwake { get; init; } = true;

    public bool AnimateColors { get; init; }

    public Mode Repeats { get; init; } = Mode.Loop;

    public void Play() => (_playDirection, _time) = (1, 0);

    public void PlayReverse() => (_playDirection, _time) = (-1, frames.Length - 1);

    protected override void OnCreated()
    {
        // Without frames the direction stays 0 and the renderer keeps the mesh it has.
        if (frames.Length == 0)
            return;
        if (PlayOnAwake)
            _playDirection = 1;
        var first = frames[0];
        // Vertices, normals and colours get new collections because Blend overwrites them in
        // place, which must not alter the first frame. Texture coordinates and triangles aren't
        // written later, so they are taken over as they are.
        _animatedMesh.Vertices = [.. first.Vertices];
        _animatedMesh.Normals = [.. first.Normals];
        _animatedMesh.Colors = [.. first.Colors];
        (_animatedMesh.Uvs, _animatedMesh.Uvs2, _animatedMesh.Triangles) = (first.Uvs, first.Uvs2, first.Triangles);
        Get<MeshRenderer>()?.Mesh = _animatedMesh;
    }

    protected override void OnFrame()
    {
        if (_playDirection == 0)
            return;
        var (from, to) = Neighbours();
        // Drawn before the time advances, so playback begins with exactly the starting frame.
        Blend(frames[from], frames[to], Maths.Clamp01(_time - MathF.Floor(_time)));
        _time += Clock.Delta * FramesPerSecond * _playDirection;
        var count = frames.Length;
        switch (Repeats)
        {
            case Mode.Loop:
                // With five frames, 5.2 becomes 0.2 and, backwards, -0.3 becomes 4.7. The
                // remainder turns a result equal to the count into 0.
                _time = Maths.Repeat(_time, count) % count;
                break;
            case Mode.Once when _time < 0 || _time > count - 1:
                _playDirection = 0;
                break;
            // Turns only when moving outwards, and pulls the position back to the end: with five
            // frames, 4.3 forwards becomes 4 backwards.
            case Mode.PingPong when (_time < 0 && _playDirection < 0) || (_time > count - 1 && _playDirection > 0):
                _playDirection = -_playDirection;
                _time = Math.Clamp(_time, 0, count - 1);
                break;
        }
    }

    private (int From, int To) Neighbours()
    {
        var from = Math.Clamp((int)_time, 0, frames.Length - 1);
        // Only a loop blends the last frame into the first; otherwise the last frame is its own
        // neighbour.
        return (from, Repeats == Mode.Loop ? (from + 1) % frames.Length : Math.Min(from + 1, frames.Length - 1));
    }

    private void Blend(Mesh from, Mesh to, float part)
    {
        var (places, normals, colors) = (_animatedMesh.Vertices, _animatedMesh.Normals, _animatedMesh.Colors);
        // The lengths come from the first frame, so the others need at least as many entries.
        for (var i = 0; i < places.Length; i++)
            places[i] = Vector3.Lerp(from.Vertices[i], to.Vertices[i], part);
        for (var i = 0; i < normals.Length; i++)
            normals[i] = Vector3.Lerp(from.Normals[i], to.Normals[i], part);
        // With AnimateColors off, the colours of the first frame stay.
        for (var i = 0; AnimateColors && i < colors.Length; i++)
            colors[i] = Color.Lerp(from.Colors[i], to.Colors[i], part);
        _animatedMesh.Changed();
    }
}
