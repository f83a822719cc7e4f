namespace Duskroll.Battle.Maps;

/// What lies around the battlefield, to look at only.
public sealed class MapOutskirts
{
    /// The height of the hills on the horizon in metres.
    public float Hills = 26;

    /// How many trees stand around.
    public int Trees = 120;

    /// The part of them that are pines.
    public float Pines = 0.5f;

    /// How many houses and barns can be seen in the distance.
    public int Houses = 6;

    /// The colours of the fields.
    public List<Color> Fields = [new(0x6E7048), new(0x7F7A48), new(0x61683F), new(0x8A7C4C)];

    public int Seed = 1;
}
