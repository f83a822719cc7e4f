/*
 * Finds pictures by name in the content folder and keeps each result by path, including the
 * placeholder for a missing one, so that a path is searched and warned about only once.
 */
namespace Duskroll.Engine.Interface.Painting;

/// The pictures of the content, each read once a run.
internal sealed class PictureFiles
{
    /// <summary>
    /// Tried in this order, so an SVG wins over a PNG of the same name.
    /// </summary>
    private static readonly string[] _endings = [".svg", ".png", ".jpg", ".webp"];

    private readonly Dictionary<string, PictureDrawing> _read = [];

    public PictureDrawing Get(string path)
    {
        if (!_read.TryGetValue(path, out var drawing))
            _read[path] = drawing = Read(path);
        return drawing;
    }

    private static PictureDrawing Read(string path)
    {
        var folder = ContentFolder.Find("pictures");
        foreach (var ending in _endings)
        {
            if (folder != null && File.Exists(Path.Combine(folder, path + ending)))
                return PictureDrawing.Load(File.ReadAllBytes(Path.Combine(folder, path + ending)), path);
        }
        Log.Warning($"There is no picture {path}");
        return PictureDrawing.Missing;
    }
}
