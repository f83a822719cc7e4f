namespace Duskroll.Battle.Maps;

/// What passes by now and then, one thing behind the other, where no tank comes: to look at only.
public sealed class MapTraffic
{
    /// Their kinds and looks, the first one in front.
    public List<MapThing> Things = [];

    /// Where they come from, and on to where they vanish again.
    public List<Vector2> Points = [];

    /// Metres from one to the next, each told by its middle.
    public float Gap = 12;

    /// Metres a second.
    public float Speed = 8;

    /// Seconds before they set off, each time.
    public float Pause = 15;

    /// Metres over the ground, for what hangs on a rope; below 0 for what lies deep in the water.
    public float Above;

    /// Turns around at the end instead of vanishing.
    public bool Returns;

    /// What is heard of it, by its name in content/sounds.
    public string Sound = "";
}
