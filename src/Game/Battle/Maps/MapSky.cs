namespace Duskroll.Battle.Maps;

/// <summary>Sun, sky and haze of a map. By default the sun is low in the west.</summary>
public sealed class MapSky
{
    public Color Sun = new(1, 0.80f, 0.56f);
    public float SunStrength = 1.75f;

    /// <summary>Elevation above the horizon, and azimuth clockwise from north, in degrees.</summary>
    public float SunHeight = 19;
    public float SunTurn = 262;

    public Color Zenith = new(0x3A4A66);
    public Color Dusk = new(0x8C6F6C);
    public Color Horizon = new(0xE29A62);
    public Color Below = new(0x5A5236);
    public Color Ambient = new(0x7488AC);
    public float Steepness = 1.4f;
    public float HazeDistance = 220;
}
