using Duskroll.Engine.Models;

namespace Duskroll.Battle.Maps;

/// <summary>An object on the map, or a row of them along a line. Long objects such as walls are fitted end to end, others are spaced by a
/// step.</summary>
public sealed class MapThing
{
    public SceneryDesign.Kind Type;

    public Vector2 At;

    /// <summary>Direction of the front, in degrees clockwise from north.</summary>
    public float Turn;

    public List<Vector2> Along = [];

    /// <summary>Distance between the objects of a row in metres; 0 for end to end.</summary>
    public float Step;

    /// <summary>True when tanks can knock the object over instead of being stopped by it.</summary>
    public bool Loose;

    /// <summary>Sizes in metres; 0 for the kind's default.</summary>
    public float Width;
    public float Height;
    public float Length;

    public string Paint = "";
    public string Trim = "";

    /// <summary>Variant of the object; -1 to alternate.</summary>
    public int Seed = -1;

    /// <summary>True to add a mirrored copy on the other half of the map.</summary>
    public bool Twin;

    /// <summary>True for a row of adjacent pieces.</summary>
    internal bool IsEndToEnd => Along.Count > 0 && Step == 0 && !Loose;

    /// <summary>All objects that this entry stands for, with positions and directions.</summary>
    public IEnumerable<(SceneryDesign Design, Vector2 At, float Turn)> Places()
    {
        foreach (var place in OwnPlaces())
        {
            yield return place;
            if (Twin)
                yield return (place.Design, place.At with { X = -place.At.X }, -place.Turn);
        }
    }

    /// <summary>The design of a single object.</summary>
    public SceneryDesign Design() => Design(Length, Math.Max(Seed, 0));

    private IEnumerable<(SceneryDesign Design, Vector2 At, float Turn)> OwnPlaces()
    {
        if (Along.Count == 0)
            yield return (Design(Length, Seed), At, Turn);
        var number = 0;
        for (var i = 0; i + 1 < Along.Count; i++)
        {
            var way = Along[i + 1] - Along[i];
            var turn = MathF.Atan2(way.X, way.Y) * Maths.ToDegrees;
            var piece = Step > 0 ? Step : Design(Length, 0).Measure().Z;
            var count = Math.Max(1, (int)MathF.Round(way.Length() / piece));
            for (var j = 0; j < count; j++, number++)
            {
                yield return Step > 0
                    ? (Design(Length, (Seed + number) % 5), Along[i] + (way * j / count), Turn + (number * 67 % 360))
                    : (Design(way.Length() / count, (Seed + number) % 5), Along[i] + (way * (j + 0.5f) / count), turn);
            }
        }
        if (Along.Count > 0 && Step > 0)
            yield return (Design(Length, (Seed + number) % 5), Along[^1], Turn + (number * 67 % 360));
    }

    private SceneryDesign Design(float length, int seed) =>
        new() { Type = Type, Width = Width, Height = Height, Length = length, Paint = Paint, Trim = Trim, Seed = seed };
}
