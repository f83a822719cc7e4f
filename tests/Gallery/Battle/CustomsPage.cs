/*
 * Sets up tanks in rows of six, one for each pattern, with decals dealt out in turn. A separate
 * row nearer to the camera shows the cloak effect: its tanks are alike but start at different
 * times, so a single picture holds six stages of it.
 */
using Duskroll.Data;
using Duskroll.Gallery.Models;

namespace Duskroll.Gallery.Battle;

/// <summary>All patterns and decals on small and large tanks; in front, a tank that fades out and in.</summary>
internal sealed class CustomsPage : GalleryPage
{
    private static readonly string[] _designs = ["gnat", "hawthorn", "massif"];

    public override string Name => "battle/customs";

    public override float ShotAfter => 4;

    public override void Make(Scene scene)
    {
        Outdoors.Make(scene, new(0, 14, 40), new(0, 0, 3), 46);
        var data = GameData.Current;
        for (var i = 0; i < data.Patterns.Count; i++)
        {
            // Rows are centred on x = 0 and go back by 10: i = 7 stands at x = 12.75, z = -4. As
            // six is a multiple of three, a column keeps its design.
            var tank = TankDummy.Place(scene, _designs[i % 3], new((2.5f - (i % 6)) * 8.5f, 0, 6 - (i / 6 * 10)), 50);
            tank.Visual.ApplyPattern(data.Patterns[i].CreatePatternItem());
            tank.Visual.ApplyDecal(data.Decals[i % data.Decals.Count].CreateDecalItem());
        }
        for (var i = 0; i < 6; i++)
        {
            var tank = TankDummy.Place(scene, "hawthorn", new((2.5f - i) * 7, 0, 17), 50);
            tank.Visual.ApplyPattern(data.Patterns[0].CreatePatternItem());
            // Starts run from 2.9 s for the last tank to 4 s for the first, whose change only
            // begins with the picture.
            tank.After(ShotAfter - (i * 0.22f), () => tank.Visual.ApplyCloak(false));
        }
    }
}
