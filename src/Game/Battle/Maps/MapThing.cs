using Duskroll.Engine.Models;

namespace Duskroll.Battle.Maps;

/// <summary>A thing on a map, or a row of them: at a place, or along a line. What is long, like a wall, is fitted to the line end to
/// end; other things stand apart by a step.</summary>
public sealed class MapThing
{
    public SceneryDesign.Kind Type;

    public Vector2 At;

    /// <summary>Degrees to the right of north that its front looks.</summary>
    public float Turn;

    public List<Vector2> Along = [];

    /// <summary>Metres from one to the next; 0 for end to end.</summary>
    public float Step;

    /// <summary>Stops nobody: a tank that drives into it knocks it over.</summary>
    public bool Loose;

    /// <summary>The sizes, if not the kind's own.</summary>
    public float Width;
    public float Height;
    public float Length;

    public string Paint = "";
    public string Trim = "";

    /// <summary>Another number gives a sibling; without one, things take turns.</summary>
    public int Seed = -1;

    /// <summary>There is another one on the other team's side, as in a mirror.</summary>
    public bool Twin;

    /// <summary>A row of pieces that touch one another.</summary>
    internal bool IsEndToEnd => Along.Count > 0 && Step == 0 && !Loose;

    /// <summary>Each thing that this stands for, with its place.</summary>
    public IEnumerable<(SceneryDesign Design, Vector2 At, float Turn)> Places()
    {
        foreach (var place in OwnPlaces())
        {
            yield return place;
            if (Twin)
                yield return (place.Design, place.At with { X = -place.At.X }, -place.Turn);
        }
    }

    /// <summary>The thing alone, wherever it is.</summary>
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
