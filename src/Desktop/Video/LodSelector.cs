using Duskroll.Engine.Drawing;

namespace Duskroll.Desktop.Video;

/// <summary>Selects a mesh's level of detail for a camera; the default value always selects the full mesh.</summary>
internal readonly struct LodSelector(Camera camera, GraphicsSettings settings)
{
    private readonly Vector3 _eye = camera.Object.Position;
    private readonly float _maxLodError = settings.MaxLodError;

    /// <summary>Size of a pixel at a distance of one metre, in metres.</summary>
    private readonly float _pixel = 2 * camera.Slope / camera.Area.Height;

    /// <summary>Minimum size of visible details in metres, whatever the distance: that of a shadow map's texels.</summary>
    public float Grain { get; init; }

    public Mesh Choose(Mesh mesh, in Bounds bounds)
    {
        if (mesh.Lod is not { } simple)
            return mesh;
        var distance = Vector3.Distance(_eye, Vector3.Clamp(_eye, bounds.Min, bounds.Max));
        return simple.LodError < _maxLodError * MathF.Max(_pixel * distance, Grain) ? simple : mesh;
    }
}
