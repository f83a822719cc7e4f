/*
 * Assembles a storeyed steel tower from boxes: a floor to be repeated, its lamps, a roof and a
 * lift platform. Each public method returns a separate builder with its own origin; stacking the
 * parts, in steps of FloorHeight, is left to the caller. After Begin, chains of At, Paint and Box
 * add the shapes. A paint stays in force until the next Paint, so the order of calls decides the
 * colours.
 */
namespace Duskroll.Engine.Models;

/// <summary>Builds a tower of steel floors, five metres high each, with a lift in front. The front faces against z.</summary>
internal static class TowerKit
{
    public const float FloorHeight = 5;

    private const float HalfWidth = 5;
    private const float HalfDepth = 4.6f;
    /// <summary>
    /// Distance of the lift's rails from the middle. The lift's posts use it too, so both line up
    /// when floor and lift share their x.
    /// </summary>
    private const float Rail = 3.5f;

    private static readonly Color _column = new(0x77696C);
    private static readonly Color _beam = new(0x43393E);
    private static readonly Color _slab = new(0x5A4238);
    private static readonly Color _rail = new(0x39333B);
    private static readonly Color _warning = new(0xF2962E);
    private static readonly Color _black = new(0x22262B);

    /// <summary>One floor with the columns that carry the next; its walking surface is at the origin.</summary>
    public static MeshBuilder MakeFloor(bool coarse)
    {
        var mesh = Begin(coarse);
        mesh.At(0, -0.2f, 0).Paint(_slab).Box((2 * HalfWidth) + 0.4f, 0.4f, (2 * HalfDepth) - 0.4f, 0.02f);
        foreach (var z in (ReadOnlySpan<float>)[-HalfDepth, HalfDepth])
        {
            mesh.At(0, -0.3f, z).Paint(_beam).Box((2 * HalfWidth) + 1.4f, 0.5f, 0.5f);
            mesh.At(0, 0.02f, z).Box((2 * HalfWidth) + 1.4f, 0.12f, 0.8f, 0.02f);
            foreach (var x in (ReadOnlySpan<float>)[-HalfWidth, HalfWidth])
                mesh.At(x, FloorHeight / 2, z).Paint(_column).Box(0.78f, FloorHeight, 0.78f, 0.05f);
        }
        foreach (var x in (ReadOnlySpan<float>)[-HalfWidth, HalfWidth])
        {
            mesh.At(x, -0.3f, 0).Paint(_beam).Box(0.5f, 0.5f, 2 * HalfDepth);
            // Braces at the sides and the back.
            mesh.At(new(x, FloorHeight / 2, 0), new(Slope(HalfDepth), 0, 0)).Paint(_column).Box(0.16f, 0.16f, Length(HalfDepth), 0.02f);
        }
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            // Each back brace spans half the width, from a foot in the middle to the top of a
            // corner column: with half = 2.5 it climbs 5 over 5, so it tilts by 45 degrees and is
            // 7.07 long.
            mesh.At(new(side * HalfWidth / 2, FloorHeight / 2, HalfDepth), new(0, 0, side * Slope(HalfWidth / 2))).Paint(_column)
                .Box(Length(HalfWidth / 2), 0.16f, 0.16f, 0.02f);
            mesh.At(side * Rail, FloorHeight / 2, -HalfDepth - 0.5f).Paint(_rail).Box(0.34f, FloorHeight, 0.34f, 0.03f);
            mesh.At(side * (Rail - 0.32f), FloorHeight / 2, -HalfDepth - 0.5f).Box(0.07f, FloorHeight, 0.07f, 0);
        }
        return mesh;

        // Angle of a diagonal that climbs one floor over a run of 2 * half; Length is its
        // hypotenuse. At the sides, half = 4.6 gives 28.5 degrees and 10.47 m.
        static float Slope(float half) => MathF.Atan2(FloorHeight, 2 * half) * Maths.ToDegrees;

        static float Length(float half) => MathF.Sqrt((4 * half * half) + (FloorHeight * FloorHeight));
    }

    /// <summary>The lamps below a floor's ceiling.</summary>
    public static MeshBuilder MakeLamps(Color light, bool coarse)
    {
        // Does without Begin, whose shade would dim the undersides, the faces seen from the floor.
        var mesh = new MeshBuilder { Coarse = coarse, Bevel = 0 };
        foreach (var (x, z) in (ReadOnlySpan<(float, float)>)[(-2.6f, -3.8f), (1.2f, -3.8f), (-0.8f, 0), (2.8f, 0)])
            mesh.At(x, FloorHeight - 0.56f, z).Paint(light).Box(1.7f, 0.1f, 0.2f);
        return mesh;
    }

    /// <summary>The roof above the last floor, with a mast.</summary>
    public static MeshBuilder MakeRoof(bool coarse)
    {
        var mesh = Begin(coarse).At(0, 0, 0).Paint(_beam).Box((2 * HalfWidth) + 1.6f, 0.6f, (2 * HalfDepth) + 1.2f);
        mesh.At(0, 0.5f, 0).Paint(_slab).Box(2.4f, 0.5f, 2.4f);
        // The mast spans 0.4 to 6.4, so its foot is sunk into the block, which ends at 0.75.
        return mesh.At(0, 3.4f, 0).Paint(_column).Box(0.14f, 6, 0.14f, 0).At(0, 4.6f, 0).Box(1.3f, 0.08f, 0.08f, 0).At(0, 5.5f, 0)
            .Box(0.8f, 0.08f, 0.08f, 0);
    }

    /// <summary>A platform with a striped edge and a post at each end; its walking surface is at the origin.</summary>
    public static MeshBuilder MakeLift(bool coarse)
    {
        const float width = 9, depth = 4.6f, height = 0.5f;
        var mesh = Begin(coarse);
        mesh.Shade = null;
        mesh.At(0, -height / 2, 0).Paint(new(0x4A4650)).Box(width, height, depth, 0.03f);
        // Ten stripes of 0.9 m: the first is centred at -4.05 and the last at 4.05, so together
        // they cover the 9 m edge. They stand out from it a little, as coinciding faces would
        // flicker.
        for (var i = 0; i < 10; i++)
            mesh.At(((i - 4.5f) * width / 10), -height / 2, (-depth / 2) - 0.03f).Paint(i % 2 == 0 ? _warning : _black)
                .Box(width / 10, height + 0.02f, 0.08f, 0);
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            mesh.At(side * Rail, 0.7f, (depth / 2) - 0.5f).Paint(_warning).Box(0.74f, 1.5f, 0.6f, 0.04f);
            mesh.At(new(side * 3.1f, -1.5f, 0), new(0, 0, side * 62)).Paint(_rail).Box(2.6f, 0.2f, 0.3f, 0.02f);
        }
        return mesh;
    }

    private static MeshBuilder Begin(bool coarse) => new()
    {
        Coarse = coarse,
        Bevel = 0.04f,
        Shade = static (_, normal) => normal.Y < -0.5f ? 0.6f : 1,
    };
}
