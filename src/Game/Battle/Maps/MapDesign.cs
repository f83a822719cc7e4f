using System.Text.Json;
using Duskroll.Data;
using Duskroll.Engine.Assets;

namespace Duskroll.Battle.Maps;

/// <summary>A battlefield as map makers write it (content/maps). Places are metres from its middle: x to the east, z to the north;
/// the ground is flat. A file tells only what differs from the values here.</summary>
public sealed class MapDesign : IAfterReading
{
    private static readonly JsonDocumentOptions _lenient = new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    /// <summary>Where tanks can drive.</summary>
    public Vector2 Size = new(120, 120);

    public Color Ground = new(0x6E7048);

    /// <summary>Tints the tanks, so that they stand out from the ground.</summary>
    public Color Paintwork = Color.White;

    /// <summary>How much grass grows where nothing else is painted: 0 for bare ground.</summary>
    public float Growth = 1;

    public MapSky Sky = new();

    /// <summary>What is painted on the ground, one over the other.</summary>
    public List<MapPaint> Paint = [];

    public List<MapThing> Things = [];

    /// <summary>Where tanks enter, and where bots drive to: those of a team up to the middle, those of nobody all over the map.</summary>
    public List<MapSpawn> Spawns = [];

    /// <summary>The middle of the area that is fought for in a conquest.</summary>
    public Vector2 Conquest;
    public float ConquestRadius = 17;

    /// <summary>Where the teams keep their flags.</summary>
    public Vector2 FlagA;
    public Vector2 FlagB;

    /// <summary>Where parachutes bring items, and how many lie there at once.</summary>
    public List<MapDrop> Drops = [];
    public int MostDrops = 5;

    /// <summary>What passes by, flies up and opens.</summary>
    public List<MapTraffic> Traffic = [];
    public List<MapFlock> Flocks = [];
    public List<MapGate> Gates = [];

    public MapOutskirts Outskirts = new();

    /// <summary>How the asset store reads maps. A missing one becomes an empty field with a place to spawn.</summary>
    public static AssetKind<MapDesign> Kind { get; } = new()
    {
        Folder = "maps/",
        Endings = [".json"],
        Load = static (name, file) => Read(name, file),
        StandIn = static () => new MapDesign { Spawns = [new MapSpawn()] },
        LoadsApart = true,
    };

    /// <summary>Reads a map's file. All faults are told at once, each with file and field.</summary>
    public static MapDesign Read(string name, ReadOnlyMemory<byte> file)
    {
        var map = new MapDesign();
        var reader = new RecordReader(new RecordStrategy(new Records()));
        using var document = JsonDocument.Parse(file, _lenient);
        reader.Fill(map, document.RootElement, $"maps/{name}.json: map");
        map.Check((place, fault) => reader.Fault($"maps/{name}.json: map.{place}", fault));
        return reader.Faults.Count == 0 ? map : throw new RecordException(reader.Faults);
    }

    void IAfterReading.AfterReading()
    {
        Spawns.AddRange(Spawns.Where(s => s.Twin).Select(s => s.Mirrored()).ToList());
        Drops.AddRange(Drops.Where(d => d.Twin).Select(d => d.Mirrored()).ToList());
        // What was given no number takes turns in its looks.
        for (var i = 0; i < Things.Count; i++)
            Things[i].Seed = Things[i].Seed >= 0 ? Things[i].Seed : i % 4;
    }

    private void Check(Action<string, string> fault)
    {
        if (Size.X < 40 || Size.Y < 40)
            fault("size", $"{Size.X} × {Size.Y} m are too small for a battle");
        for (var i = 0; i < Things.Count; i++)
        {
            if (Things[i].Along is { Count: 1 })
                fault($"things[{i}].along", "a row has two ends at least");
        }
        for (var i = 0; i < Paint.Count; i++)
        {
            if (Paint[i].Points.Count < (Paint[i].Width > 0 ? 2 : 3))
                fault($"paint[{i}].points", Paint[i].Width > 0 ? "a way has two ends at least" : "an area has three corners at least");
        }
        for (var i = 0; i < Spawns.Count; i++)
        {
            if (!Contains(Spawns[i].At))
                fault($"spawns[{i}].at", $"{Spawns[i].At} is outside the map");
        }
        for (var i = 0; i < Traffic.Count; i++)
        {
            if (Traffic[i].Points.Count < 2)
                fault($"traffic[{i}].points", "a way has two ends at least");
        }
        for (var i = 0; i < Drops.Count; i++)
        {
            if (!Contains(Drops[i].At))
                fault($"drops[{i}].at", $"{Drops[i].At} is outside the map");
        }
        if (!Spawns.Exists(s => s.Team is GameTeam.None))
            fault("spawns", "there is none for tanks without a team");
    }

    private bool Contains(Vector2 place) => MathF.Abs(place.X) < Size.X / 2 && MathF.Abs(place.Y) < Size.Y / 2;
}
