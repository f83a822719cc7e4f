using Duskroll.Data;
using Duskroll.Engine.Assets;
using Duskroll.Engine.Drawing;

namespace Duskroll.Battle.Maps;

/// <summary>Registers the maps of the content as scenes.</summary>
public static class BattleMaps
{
    /// <summary>The base scene that every map names. Empty, since maps are complete.</summary>
    private const string Base = "Maps/Base";

    /// <summary>Each map is built from the file with its name: "Harvest Ridge" from maps/harvest-ridge.json.</summary>
    public static void Register(Host host, IEnumerable<MapSceneData> maps)
    {
        host.Get<AssetStore>().Register(MapDesign.Kind);
        host.Scenes.Register(Base, static _ => { });
        foreach (var map in maps)
        {
            if (map.MapScene?.Guid is { } name && !host.Scenes.Knows(name))
                host.Scenes.Register(name, scene => scene.Add(Make(host, map)));
        }
    }

    /// <summary>False for maps that must be downloaded first.</summary>
    public static bool IsInstalled(MapSceneData map) => Host.Current.Get<AssetStore>().Has<MapDesign>(FileName(map));

    /// <summary>Starts to render the map's ground as soon as the next battle is known, to avoid a delay when it is first shown.</summary>
    public static void PaintAhead(MapSceneData map)
    {
        if (Host.Current.Get<Graphics>().IsSeen && ReadFile(map) is { } file)
            MapPictures.PaintAhead(FileName(map), file);
    }

    private static BattleMap Make(Host host, MapSceneData map)
    {
        var design = host.Get<AssetStore>().Load<MapDesign>(FileName(map));
        return new(design, map.BlurredThumbnail, MapPictures.Of(design, ReadFile(map)));
    }

    private static string? ReadFile(MapSceneData map) =>
        Host.Current.Get<AssetStore>().ReadText($"{MapDesign.Kind.Folder}{FileName(map)}.json");

    private static string FileName(DataRecord map) => map.Name.ToLowerInvariant().Replace(' ', '-');
}
