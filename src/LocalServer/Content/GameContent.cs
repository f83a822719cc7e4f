using Duskroll.Core.Assets;
using Duskroll.Data;

namespace Duskroll.LocalServer.Content;

/// <summary>Divides the game's content into bundles: one for each tank, and one for each map.</summary>
public static class GameContent
{
    /// <summary>Loads the installed game data outside a running game.</summary>
    public static GameData Read()
    {
        using var host = new Host();
        using var _ = host.Enter();
        return new GameData();
    }

    public static IReadOnlyList<BundlePlan> Plan(GameData data, string content)
    {
        var tanks = data.Tanks.Select(tank => new BundlePlan($"tanks/{FileName(tank.Name)}")
        {
            Files = FilesOf(content, "data/models", FileName(tank.Name)),
            Templates = Names(tank.PrefabVisual, tank.GaragePrefab),
        });
        var maps = data.Maps.Select(map => new BundlePlan($"maps/{FileName(RecordName(map))}")
        {
            Files = FilesOf(content, "maps", FileName(RecordName(map))),
            Scenes = Names(map.MapScene),
        });
        return [.. tanks, .. maps];
    }

    /// <summary>Files are named after their record: those of "Bramble Mk II" are in bramble-mk-ii.</summary>
    private static string FileName(string record) => record.ToLowerInvariant().Replace(' ', '-');

    private static string RecordName(DataRecord record) => record.Name;

    private static List<string> Names(params AssetId?[] ids) => [.. ids.Select(id => id?.Guid).OfType<string>().Distinct()];

    /// <summary>The file with this name and any extension, or all files in the folder with this name.</summary>
    private static List<string> FilesOf(string content, string folder, string name)
    {
        var path = Path.Combine(content, folder);
        if (!Directory.Exists(path))
            return [];
        var files = Directory.Exists(Path.Combine(path, name))
            ? Directory.GetFiles(Path.Combine(path, name), "*", SearchOption.AllDirectories)
            : Directory.GetFiles(path, name + ".*");
        return [.. files.Select(file => Path.GetRelativePath(content, file).Replace('\\', '/')).Order(StringComparer.Ordinal)];
    }
}
