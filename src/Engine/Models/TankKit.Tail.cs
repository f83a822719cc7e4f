using static Duskroll.Engine.Models.TankDesign;

namespace Duskroll.Engine.Models;

// The tank's rear, which its own player sees most of the time.
internal sealed partial class TankKit
{
    private static readonly Color _tailLight = new(0xE8402C, Unpainted);
    private static readonly Color _wood = new(0x9A7448, Unpainted);

    private Vector2 TailEdge => Profile[5];

    private Vector2 TailTop => Profile[4];

    private void AddTail(MeshBuilder builder)
    {
        if (Has(Fitting.TowGear))
        {
            AddSpareLinks(builder);
            AddTowCable(builder);
        }
        if (Has(Standard.TailLamps))
            AddTailLamps(builder);
        if (Has(Fitting.Tools))
            AddTools(builder);
    }

    /// <summary>A point <paramref name="before"/> metres off the upper tail plate, as z and y: 0 at its lower edge, 1 at the
    /// deck.</summary>
    private Vector2 OnTail(float part, float before) => Vector2.Lerp(TailEdge, TailTop, part)
        + (Vector2.Normalize(new Vector2(TailEdge.Y - TailTop.Y, TailTop.X - TailEdge.X)) * before);

    private void AddSpareLinks(MeshBuilder builder)
    {
        const int Links = 5;
        const float Width = 0.23f;
        const float Aside = -0.3f;
        var lean = -MathF.Atan2(TailTop.Y - TailEdge.Y, TailTop.X - TailEdge.X) * Maths.ToDegrees;
        for (var i = 0; i < Links; i++)
            Lay(Aside + ((i - ((Links - 1) / 2f)) * Width), 0.03f).Paint(_iron).Box(Width - 0.03f, 0.07f, 0.22f, 0);
        Lay(Aside, 0.06f).Paint(_darkIron).Box(Links * Width, 0.04f, 0.035f, 0);

        MeshBuilder Lay(float x, float before)
        {
            var at = OnTail(0.66f, before);
            return builder.At(new Vector3(x, at.Y, at.X), new Vector3(lean, 0, 0));
        }
    }

    /// <summary>The cable hangs from a high hook to a low one: between two of the same height it would look like a smile.</summary>
    private void AddTowCable(MeshBuilder builder)
    {
        const int Parts = 8;
        var half = _design.Hull.Width * 0.29f;
        builder.Paint(_darkIron);
        for (var i = 0; i < Parts; i++)
        {
            var (from, to) = (At(i), At(i + 1));
            var way = to - from;
            var turn = new Vector3(-MathF.Asin(way.Y / way.Length()), MathF.Atan2(way.X, way.Z), 0) * Maths.ToDegrees;
            builder.At((from + to) / 2, turn).Lathe(Stick(0.03f, way.Length() + 0.02f), 5);
        }

        Vector3 At(int i)
        {
            var aside = (2f * i / Parts) - 1;
            var at = OnTail(0.3f + (0.3f * aside) + (0.16f * aside * aside), 0.04f);
            return new Vector3(aside * half, at.Y, at.X);
        }
    }

    private void AddTailLamps(MeshBuilder builder)
    {
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            builder.At(side * TrackPlace, FenderHeight + 0.1f, -Half + 0.06f).Paint(_trim).Box(0.2f, 0.13f, 0.1f, 0);
            builder.At(side * TrackPlace, FenderHeight + 0.1f, -Half + 0.005f).Paint(_tailLight).Box(0.14f, 0.08f, 0.02f, 0);
        }
    }

    /// <summary>A shovel on the left of the deck, an axe on its right.</summary>
    private void AddTools(MeshBuilder builder)
    {
        var hull = _design.Hull;
        var (x, y, z) = ((hull.Width / 2) - (hull.SideSlope * (hull.Height - FenderHeight)) - 0.16f, hull.Height + 0.04f, TailTop.X);
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            builder.At(side * x, y, z + 0.75f).Paint(_wood).Lathe(Stick(0.028f, 0.95f), 5);
        builder.At(-x, y, z + 0.22f).Paint(_iron).Box(0.19f, 0.04f, 0.26f, 0);
        builder.At(x - 0.05f, y, z + 0.3f).Box(0.22f, 0.04f, 0.13f, 0);
    }

    /// <summary>A rod without end caps, which are too small to be visible.</summary>
    private static Vector2[] Stick(float radius, float length) => [new(radius, -length / 2), new(radius, length / 2)];
}
