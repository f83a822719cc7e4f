using System.Runtime.InteropServices;
using System.Text;
using Duskroll.Engine.Drawing;

namespace Duskroll.Battle.Maps;

/// <summary>What of a battlefield takes long to paint: its ground, and its plan. Both wait until somebody looks at them, if they were not
/// painted ahead.</summary>
public sealed class MapPictures
{
    private const int GroundPixels = 2048;

    /// <summary>The ground is painted this far beyond the battlefield.</summary>
    public const float Margin = 40;

    private readonly string _file;

    public MapPictures(MapDesign design, string file = "")
    {
        _file = file;
        GroundSide = MathF.Max(design.Size.X, design.Size.Y) + (2 * Margin);
        Ground = new Texture(GroundPixels, GroundPixels, () => Paint(MapPicture.Ground(design, GroundSide)), "Ground") { Repeats = false };
        Plan = MapPicture.Plan(design);
    }

    /// <summary>Metres that the painted ground is wide and long.</summary>
    public float GroundSide { get; }

    public Texture Ground { get; }

    public Picture Plan { get; }

    /// <summary>Begins to paint what a map's file describes, on another thread, unless that was done last.</summary>
    public static void PaintAhead(string name, string file)
    {
        var host = Host.Current;
        if (host.Find<MapPictures>()?._file == file)
            return;
        var pictures = new MapPictures(MapDesign.Read(name, Encoding.UTF8.GetBytes(file)), file);
        host.Put(pictures);
        System.Threading.Tasks.Task.Run(() => (pictures.Plan.Width, pictures.Ground.Pixels));
    }

    /// <summary>Those of a map, which may have been painted ahead. A bundle can have brought a newer file since.</summary>
    public static MapPictures Of(MapDesign design, string? file) =>
        Host.Current.Find<MapPictures>() is { } painted && painted._file == file ? painted : new MapPictures(design);

    private static byte[] Paint(Picture ground) => MemoryMarshal.AsBytes(ground.Render(GroundPixels, GroundPixels).AsSpan()).ToArray();
}
