using Duskroll.Engine.Drawing;

namespace Duskroll.Desktop.Video;

/// <summary>Chooses between a thing's meshes by what a camera can make out; without a camera, always the finer one.</summary>
internal readonly struct Sharpness(Camera camera, GraphicsSettings settings)
{
    private readonly Vector3 _eye = camera.Object.Position;
    private readonly float _maxLodError = settings.MaxLodError;

    /// <summary>The side of a pixel a metre away, in metres.</summary>
    private readonly float _pixel = 2 * camera.Slope / camera.Area.Height;

    /// <summary>The side of the smallest thing that is told from its neighbours even near by.</summary>
    public float Grain { get; init; }

    public Mesh Choose(Mesh mesh, in Bounds bounds)
    {
        if (mesh.Lod is not { } simple)
            return mesh;
        var distance = Vector3.Distance(_eye, Vector3.Clamp(_eye, bounds.Min, bounds.Max));
        return simple.LodError < _maxLodError * MathF.Max(_pixel * distance, Grain) ? simple : mesh;
    }
}
