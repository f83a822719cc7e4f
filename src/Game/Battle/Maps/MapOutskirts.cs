namespace Duskroll.Battle.Maps;

/// <summary>What lies around the battlefield, to look at only.</summary>
public sealed class MapOutskirts
{
    /// <summary>The height of the hills on the horizon in metres.</summary>
    public float Hills = 26;

    /// <summary>How many trees stand around.</summary>
    public int Trees = 120;

    /// <summary>The part of them that are pines.</summary>
    public float Pines = 0.5f;

    /// <summary>How many houses and barns can be seen in the distance.</summary>
    public int Houses = 6;

    /// <summary>The colours of the fields.</summary>
    public List<Color> Fields = [new(0x6E7048), new(0x7F7A48), new(0x61683F), new(0x8A7C4C)];

    public int Seed = 1;
}
