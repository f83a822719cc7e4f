namespace Duskroll.Battle.Maps;

/// <summary>Decorative vehicles that pass by at intervals, out of the tanks' reach.</summary>
public sealed class MapTraffic
{
    /// <summary>The vehicles, the first one in front.</summary>
    public List<MapThing> Things = [];

    /// <summary>The route, from where they appear to where they vanish.</summary>
    public List<Vector2> Points = [];

    /// <summary>Distance between the vehicles' centres in metres.</summary>
    public float Gap = 12;

    /// <summary>Metres per second.</summary>
    public float Speed = 8;

    /// <summary>Seconds before each run.</summary>
    public float Pause = 15;

    /// <summary>Height above the ground in metres, for cable cars; negative for ships' draught.</summary>
    public float Above;

    /// <summary>True to turn around at the end instead of vanishing.</summary>
    public bool Returns;

    /// <summary>Name of the sound in content/sounds.</summary>
    public string Sound = "";
}
