namespace Duskroll.Battle.Maps;

/// <summary>What passes by now and then, one thing behind the other, where no tank comes: to look at only.</summary>
public sealed class MapTraffic
{
    /// <summary>Their kinds and looks, the first one in front.</summary>
    public List<MapThing> Things = [];

    /// <summary>Where they come from, and on to where they vanish again.</summary>
    public List<Vector2> Points = [];

    /// <summary>Metres from one to the next, each told by its middle.</summary>
    public float Gap = 12;

    /// <summary>Metres a second.</summary>
    public float Speed = 8;

    /// <summary>Seconds before they set off, each time.</summary>
    public float Pause = 15;

    /// <summary>Metres over the ground, for what hangs on a rope; below 0 for what lies deep in the water.</summary>
    public float Above;

    /// <summary>Turns around at the end instead of vanishing.</summary>
    public bool Returns;

    /// <summary>What is heard of it, by its name in content/sounds.</summary>
    public string Sound = "";
}
