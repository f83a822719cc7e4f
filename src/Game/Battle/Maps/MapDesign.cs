using System.Text.Json;
using Duskroll.Data;
using Duskroll.Engine.Assets;

namespace Duskroll.Battle.Maps;

/// <summary>The design of a battlefield, a JSON file in content/maps. Positions are metres from the centre: x to the east, z to the north;
/// the ground is flat. Missing fields have the defaults below.</summary>
public sealed class MapDesign : IAfterReading
{
    private static readonly JsonDocumentOptions _lenient = new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    /// <summary>The area in which tanks can drive, in metres.</summary>
    public Vector2 Size = new(120, 120);

    public Color Ground = new(0x6E7048);

    /// <summary>Tint of the tanks' paint, for contrast with the ground.</summary>
    public Color Paintwork = Color.White;

    /// <summary>Density of grass on unpainted ground; 0 for none.</summary>
    public float Growth = 1;

    public MapSky Sky = new();

    /// <summary>Painted ground, from bottom to top.</summary>
    public List<MapPaint> Paint = [];

    public List<MapThing> Things = [];

    /// <summary>Spawn points, which bots also use as destinations: a team's on its half of the map, those without a team
    /// everywhere.</summary>
    public List<MapSpawn> Spawns = [];

    /// <summary>Centre of the conquest area.</summary>
    public Vector2 Conquest;
    public float ConquestRadius = 17;

    /// <summary>Positions of the flags' bases.</summary>
    public Vector2 FlagA;
    public Vector2 FlagB;

    /// <summary>Positions of parachute drops, and the maximum number of items at a time.</summary>
    public List<MapDrop> Drops = [];
    public int MostDrops = 5;

    /// <summary>Moving decoration.</summary>
    public List<MapTraffic> Traffic = [];
    public List<MapFlock> Flocks = [];
    public List<MapGate> Gates = [];

    public MapOutskirts Outskirts = new();

    /// <summary>Loads maps through the asset store. A missing map becomes an empty field with a spawn point.</summary>
    public static AssetKind<MapDesign> Kind { get; } = new()
    {
        Folder = "maps/",
        Endings = [".json"],
        Load = static (name, file) => Read(name, file),
        StandIn = static () => new MapDesign { Spawns = [new MapSpawn()] },
        LoadsApart = true,
    };

    /// <summary>Parses a map's file. Throws one exception with all faults, each with file and field.</summary>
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
        // Things without a seed get different ones in turn.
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
