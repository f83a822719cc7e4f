using Duskroll.Engine.Interface;

namespace Duskroll.Ui;

/// The interface's small pictures, content/pictures/icons, each read once a run.
public sealed class Icons
{
    private readonly Dictionary<string, Engine.Interface.Picture> _read = [];

    /// By the file's name without its ending; a stand-in for one that is not there.
    public static Engine.Interface.Picture Get(string name)
    {
        var read = Host.Current.Get<Icons>()._read;
        if (!read.TryGetValue(name, out var icon))
            read[name] = icon = Read(name);
        return icon;
    }

    private static Engine.Interface.Picture Read(string name)
    {
        var file = Path.Combine(ContentFolder.Path, "pictures", "icons", $"{name}.svg");
        if (File.Exists(file))
            return Engine.Interface.Picture.Load(File.ReadAllBytes(file), name);
        Log.Warning($"There is no icon {name}");
        return Engine.Interface.Picture.Missing;
    }
}
