using System.Runtime.InteropServices;
using System.Text;
using Duskroll.Engine.Drawing;

namespace Duskroll.Battle.Maps;

/// <summary>The pictures of a map that are slow to render: ground and minimap. Rendered on first use unless done ahead.</summary>
public sealed class MapPictures
{
    private const int GroundPixels = 2048;

    /// <summary>Distance in metres by which the painted ground exceeds the battlefield.</summary>
    public const float Margin = 40;

    private readonly string _file;

    public MapPictures(MapDesign design, string file = "")
    {
        _file = file;
        GroundSide = MathF.Max(design.Size.X, design.Size.Y) + (2 * Margin);
        Ground = new Texture(GroundPixels, GroundPixels, () => Paint(MapPicture.Ground(design, GroundSide)), "Ground") { Repeats = false };
        Plan = MapPicture.Plan(design);
    }

    /// <summary>Side of the painted ground in metres.</summary>
    public float GroundSide { get; }

    public Texture Ground { get; }

    public Picture Plan { get; }

    /// <summary>Starts to render a map's pictures in the background, unless they are still there.</summary>
    public static void PaintAhead(string name, string file)
    {
        var host = Host.Current;
        if (host.Find<MapPictures>() is not { } pictures || pictures._file != file)
            host.Put(pictures = new MapPictures(MapDesign.Read(name, Encoding.UTF8.GetBytes(file)), file));
        System.Threading.Tasks.Task.Run(() => (pictures.Plan.Width, pictures.Ground.Pixels));
    }

    /// <summary>The pictures rendered ahead if they match the map's file, or new ones: a bundle may have replaced the file.</summary>
    public static MapPictures Of(MapDesign design, string? file) =>
        Host.Current.Find<MapPictures>() is { } painted && painted._file == file ? painted : new MapPictures(design);

    private static byte[] Paint(Picture ground) => MemoryMarshal.AsBytes(ground.Render(GroundPixels, GroundPixels).AsSpan()).ToArray();
}
