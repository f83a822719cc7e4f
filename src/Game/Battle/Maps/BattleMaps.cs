using Duskroll.Data;
using Duskroll.Engine.Assets;
using Duskroll.Engine.Drawing;

namespace Duskroll.Battle.Maps;

/// <summary>Makes the maps of the content known as scenes.</summary>
public static class BattleMaps
{
    /// <summary>The scene that all maps share. They are built whole, so there is nothing in it.</summary>
    private const string Base = "Maps/Base";

    /// <summary>Each record's scene is built from the file that is named like the record: "Harvest Ridge" is
    /// maps/harvest-ridge.json.</summary>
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

    /// <summary>Whether a map came with the game. Others are fetched before anybody fights there.</summary>
    public static bool IsInstalled(MapSceneData map) => Host.Current.Get<AssetStore>().Has<MapDesign>(FileName(map));

    /// <summary>Has a map's ground painted as soon as it is known where the next battle is: the frame that shows it must not wait for
    /// that.</summary>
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
