/*
 * Renders posters from battlefields: Make loads a map, places the main camera and calls Arrange,
 * which adds tanks where a poster needs them. A nested class passes its name, map, camera place,
 * target and field of view to the base constructor. Fire and Explode count backwards from
 * Exposure, which is also the moment of the picture, so changing it moves the events along. Duel
 * combines the two for the tournaments.
 */
using Duskroll.Battle.Maps;
using Duskroll.Data;
using Duskroll.Engine.Assets;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Models;
using Duskroll.Gallery.Battle;

namespace Duskroll.Gallery.Maps;

/// <summary>Source of a poster, taken on a battlefield of the game. After changing a map, <c>tools/photos.sh NAME</c> renders it
/// again.</summary>
internal abstract class PhotoPage(string name, string map, Vector3 from, Vector3 to, float fieldOfView) : GalleryPage
{
    /// <summary>
    /// Seconds from the start to the picture. The helpers subtract their lead times from it, so
    /// these must stay below 2.4.
    /// </summary>
    private const float Exposure = 2.4f;

    public override string Name => $"photos/{name}";

    public override float ShotAfter => Exposure;

    public override void Make(Scene scene)
    {
        var assets = scene.Host.Get<AssetStore>();
        assets.Register(MapDesign.Kind);
        scene.Add(new BattleMap(assets.Load<MapDesign>(map)));
        var camera = scene.Add(new Camera { FieldOfView = fieldOfView, Order = 1, Object = { Tag = Camera.MainTag } });
        camera.Object.Position = from;
        camera.Object.LookAt(to);
        // Comes last, so that an override finds the map and the camera already in the scene.
        Arrange(scene);
    }

    protected virtual void Arrange(Scene scene)
    {
    }

    /// <summary>A tank that fires this many seconds before the screenshot.</summary>
    protected static TankDummy Fire(TankDummy tank, float before, float turretAngle = 0)
    {
        // Set at once, not with the shot, so the turret has its angle before the gun fires.
        tank.TurretAngle = turretAngle;
        // With before = 0.04 the shot falls at 2.4 - 0.04 = 2.36 s. First throws if the game data
        // has no standard ammunition.
        tank.After(Exposure - before, () => tank.Fire(GameData.Current.Ammo.First(ammo => ammo.Standard)));
        return tank;
    }

    /// <summary>
    /// Timed like Fire: before = 0.5 blows up the tank at 1.9 s, so a larger value shows a later
    /// stage of the explosion.
    /// </summary>
    protected static TankDummy Explode(TankDummy tank, float before)
    {
        tank.After(Exposure - before, tank.Explode);
        return tank;
    }

    /// <summary>
    /// The height of the place is ignored, and the radius is that of the outer edge.
    /// </summary>
    protected static void PutRing(Scene scene, Vector3 place, float radius, Color color)
    {
        var ring = new MeshBuilder { Bevel = 0 };
        // The profile is a band 0.35 wide and 0.1 high, with a rim 0.05 wide and 0.55 high on the
        // outside, swept round in 64 steps. The quarter turn about X lays the ring flat, and 0.04
        // lifts it just above height 0.
        ring.At(place with { Y = 0.04f }, new(-90, 0, 0)).Paint(color)
            .Lathe(
                [
                    new(radius - 0.35f, 0), new(radius, 0), new(radius, 0.55f), new(radius - 0.05f, 0.55f), new(radius - 0.05f, 0.1f),
                    new(radius - 0.35f, 0.1f),
                ],
                64);
        var glow = new Material(Shader.Solid, "Ring") { Color = color };
        glow.SetFloat("_RimIntensity", 0);
        scene.Add(new MeshRenderer(ring.ToMesh("Ring"), glow) { CastsShadow = false });
    }

    public sealed class FarmRoad() : PhotoPage("farm-road", "farm-road", new(2.4f, 4.2f, -50), new(-1, 3, 0), 52);

    public sealed class TeamBattle() : PhotoPage("team-battle", "harvest-ridge", new(11, 3.6f, -11), new(5.6f, 1.2f, 8), 50)
    {
        protected override void Arrange(Scene scene)
        {
            Fire(TankDummy.Place(scene, "nettle", new(8.6f, 0, 1.5f), -8), 0.04f, 6);
            TankDummy.Place(scene, "squall", new(3.2f, 0, 3.4f), 14);
            Explode(TankDummy.Place(scene, "boulder", new(9, 0, 31), 200), 0.5f);
        }
    }

    public sealed class FreeForAll() : PhotoPage("free-for-all", "quarry-nine", new(18.5f, 3.6f, -17), new(6.5f, 0.7f, 0), 58)
    {
        protected override void Arrange(Scene scene)
        {
            Fire(TankDummy.Place(scene, "ironwood", new(10.4f, 0, -7.2f), -70), 0.05f, 5);
            Fire(TankDummy.Place(scene, "thistle", new(3.5f, 0, -1.5f), 70), 0.3f, 10);
            Fire(TankDummy.Place(scene, "boulder", new(11.5f, 0, 1.5f), 215), 0.03f, -14);
        }
    }

    public sealed class Conquest() : PhotoPage("conquest", "station-twelve", new(12.5f, 4.6f, -9), new(0.5f, 0.6f, 9), 52)
    {
        protected override void Arrange(Scene scene)
        {
            // Reaches 7.5 from its centre. The tanks stand about 2.1 and 4.4 from there, so both
            // are inside.
            PutRing(scene, new(4.5f, 0, 4), 7.5f, new(0x30D7FF));
            TankDummy.Place(scene, "bramble-mk-ii", new(5.6f, 0, 2.2f), 130);
            TankDummy.Place(scene, "thistle", new(1.5f, 0, 7.2f), 80);
        }
    }

    public sealed class CaptureTheFlag()
        : PhotoPage("capture-the-flag", "saltmarsh-crossing", new(9.5f, 3.3f, -15), new(-3.5f, 2.95f, 4), 56)
    {
        protected override void Arrange(Scene scene)
        {
            var tank = TankDummy.Place(scene, "hawthorn", new(2.6f, 0, -3.6f), 128);
            // Pole and cloth share one mesh and one material, so the glow below applies to both,
            // while Paint gives each its own colour.
            var flag = new MeshBuilder { Bevel = 0.01f };
            flag.At(new(0, 2.8f, 0), new(90, 0, 0)).Paint(new(0x4B4744)).Rod(0.06f, 3.2f);
            // Centred at x = 1.15 and 2.3 wide, the cloth begins exactly at the pole, x = 0.
            flag.At(1.15f, 3.65f, 0).Paint(new(0xFF5D00)).Box(2.3f, 1.4f, 0.04f);
            var colour = new Material(Shader.Solid, "Flag");
            // Glows, to be visible from afar, as in a battle.
            colour.SetColor("_Glow", new(0.5f, 0.16f, 0));
            var cloth = scene.Add(new MeshRenderer(flag.ToMesh("Flag"), colour));
            // The offset turns with the tank, so the flag stands 1.6 behind its centre at any yaw,
            // while the flag's own yaw stays at -35. It is no child of the tank and would not
            // follow if the tank moved.
            cloth.Object.SetPose(tank.Object.Position + tank.Object.LocalRotation.Rotate(new Vector3(0, 0, -1.6f)), Maths.Euler(0, -35, 0));
            Fire(TankDummy.Place(scene, "bramble-mk-ii", new(-4.5f, 0, 5), 120), 0.04f, 30);
        }
    }

    public sealed class LastTankStanding() : PhotoPage("last-tank-standing", "old-harbour", new(20, 3, 4), new(4, 0.4f, 24), 54)
    {
        protected override void Arrange(Scene scene)
        {
            TankDummy.Place(scene, "boulder", new(13, 0, 12.5f), 20);
            Explode(TankDummy.Place(scene, "thistle", new(6, 0, 24), 100), 0.4f);
            // Explodes at 0.8 s, the tank before it at 2 s, so the picture shows an early and a
            // late stage.
            Explode(TankDummy.Place(scene, "bramble-mk-ii", new(15.5f, 0, 29), 240), 1.6f);
        }
    }

    public sealed class NoWayBack() : PhotoPage("no-way-back", "quarry-nine", new(-16, 2.6f, 15), new(0, 2.5f, -6), 66)
    {
        protected override void Arrange(Scene scene)
        {
            Fire(TankDummy.Place(scene, "vesper", new(-10.5f, 0, 6.8f), 140), 0.05f);
            TankDummy.Place(scene, "wildfire", new(-9.9f, 0, 0.5f), 138);
            Explode(TankDummy.Place(scene, "boulder", new(4, 0, -12), 330), 0.35f);
        }
    }

    public sealed class Training() : PhotoPage("training", "harvest-ridge", new(-9.5f, 3.4f, -10), new(1, 1.6f, 4), 50)
    {
        protected override void Arrange(Scene scene) => TankDummy.Place(scene, "thistle", new(-5.4f, 0, -4.6f), 62);
    }

    /// <summary>A tournament's poster: a tank of the permitted kind, lit by its own shot, and its defeated opponents.</summary>
    private static void Duel(Scene scene, string winner, Vector3 place, float yaw, string loser, Vector3 behind)
    {
        Fire(TankDummy.Place(scene, winner, place, yaw), 0.065f, -12);
        // The loser's yaw follows from the winner's: 190 in the tier 3 cup gives 340. It explodes
        // at 1.95 s, before the winner's shot at 2.335 s.
        Explode(TankDummy.Place(scene, loser, behind, yaw + 150), 0.45f);
    }

    public sealed class Tier3Cup() : PhotoPage("tier-3-cup", "harvest-ridge", new(11, 2.8f, -11), new(5.6f, 1.9f, 8), 46)
    {
        protected override void Arrange(Scene scene) => Duel(scene, "hawthorn", new(7.6f, 0, -3.6f), 190, "bulwark", new(2.5f, 0, 9));
    }

    public sealed class Tier5Cup() : PhotoPage("tier-5-cup", "saltmarsh-crossing", new(9.5f, 2.2f, -15), new(-1, 1.9f, 2), 46)
    {
        protected override void Arrange(Scene scene) => Duel(scene, "briar", new(4.6f, 0, -8.6f), 168, "redoubt", new(-3.5f, 0, 5));
    }

    public sealed class Tier7Cup() : PhotoPage("tier-7-cup", "station-twelve", new(12.5f, 2.3f, -9), new(4, 2, 5), 46)
    {
        protected override void Arrange(Scene scene) => Duel(scene, "ironwood", new(8.2f, 0, -2.6f), 176, "citadel", new(1.5f, 0, 10));
    }

    public sealed class Tier9Cup() : PhotoPage("tier-9-cup", "old-harbour", new(20, 2.6f, 4), new(8, 2.4f, 20), 50)
    {
        protected override void Arrange(Scene scene) => Duel(scene, "sunder", new(13.6f, 0, 13.4f), 160, "megalith", new(4, 0, 27));
    }

    /// <summary>The columns of two legions meet.</summary>
    public sealed class ClanClash() : PhotoPage("clan-clash", "quarry-nine", new(18.5f, 4.4f, -17), new(6.5f, 1.2f, -1), 52)
    {
        protected override void Arrange(Scene scene)
        {
            // The first column stands at x = 14.5, 10.1 and 5.7 and fires 0.04, 0.16 and 0.28 s
            // before the picture, so the tank placed last shoots first. The second, at x = 12.5,
            // 7.3 and 2.1, holds its fire.
            for (var i = 0; i < 3; i++)
            {
                Fire(
                    TankDummy.Place(scene, "blackthorn", new(14.5f - (i * 4.4f), 0, -9.5f + (i * 1.2f)), 10 - (i * 6)),
                    0.04f + (0.12f * i));
                TankDummy.Place(scene, "palisade", new(12.5f - (i * 5.2f), 0, 6.5f + (i * 1.5f)), 190 - (i * 8));
            }
        }
    }

    /// <summary>
    /// This page and those after it leave Arrange empty and show the map without tanks.
    /// </summary>
    public sealed class HarvestRidge() : PhotoPage("harvest-ridge", "harvest-ridge", new(16, 4, -10), new(3, 4.4f, 12), 56);

    public sealed class QuarryNine() : PhotoPage("quarry-nine", "quarry-nine", new(19, 5, -26), new(3, 3.4f, 0), 52);

    public sealed class SaltmarshCrossing() : PhotoPage("saltmarsh-crossing", "saltmarsh-crossing", new(14, 5.5f, -22), new(-4, 4, 6), 50);

    public sealed class OldHarbour() : PhotoPage("old-harbour", "old-harbour", new(26, 7, -8), new(2, 7, 34), 46);

    public sealed class StationTwelve() : PhotoPage("station-twelve", "station-twelve", new(14, 5, -12), new(2, 4, 10), 52);
}
