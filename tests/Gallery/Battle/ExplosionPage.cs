using Duskroll.Gallery.Models;

namespace Duskroll.Gallery.Battle;

/// <summary>Stages of a tank's explosion, from left to right and from the back row to the front.</summary>
internal sealed class ExplosionPage : GalleryPage
{
    private static readonly float[] _moments = [0.03f, 0.1f, 0.2f, 0.4f, 0.7f, 1.1f, 1.7f, 2.3f, 4, 6];

    public override string Name => "battle/explosion";

    public override float ShotAfter => 7;

    public override void Make(Scene scene)
    {
        Outdoors.Make(scene, new(0, 12, 38), new(0, 1.5f, -3), 50);
        for (var i = 0; i < _moments.Length; i++)
        {
            var tank = TankDummy.Place(scene, "bramble-mk-ii", new((2 - (i % 5)) * 12, 0, (i / 5 * 20) - 10), 200);
            tank.After(ShotAfter - _moments[i], tank.Explode);
        }
    }
}
