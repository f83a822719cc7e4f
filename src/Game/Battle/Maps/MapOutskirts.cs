namespace Duskroll.Battle.Maps;

/// <summary>Decoration around the battlefield.</summary>
public sealed class MapOutskirts
{
    /// <summary>Height of the hills on the horizon, in metres.</summary>
    public float Hills = 26;

    /// <summary>Number of trees.</summary>
    public int Trees = 120;

    /// <summary>Share of pines among the trees, from 0 to 1.</summary>
    public float Pines = 0.5f;

    /// <summary>Number of distant buildings.</summary>
    public int Houses = 6;

    public List<Color> Fields = [new(0x6E7048), new(0x7F7A48), new(0x61683F), new(0x8A7C4C)];

    public int Seed = 1;
}
