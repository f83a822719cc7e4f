/*
 * Places up to three enemies 50 metres from the player on a given map, in the direction with the
 * longest free view. Make starts an offline battle on the map whose name the nested page passes,
 * and adds a Stand component to the lasting scenes. Stand repeats its whole work in each physics
 * step, so tanks that moved or spawned in the meantime are put in place again.
 */
using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Battle.Sim.Bots;
using Duskroll.Data;
using Duskroll.Engine.Physics;
using Duskroll.Players;
using Duskroll.Shell;

namespace Duskroll.Gallery.Battle;

/// <summary>Enemies at a distance of 50 metres on each map, to check whether they are visible.</summary>
internal abstract class RangePage(string map) : GalleryPage
{
    private const float Range = 50;

    public override string Name => $"range/{map.ToLowerInvariant().Replace(' ', '-')}";

    public override float ShotAfter => 5;

    public override void Make(Scene scene)
    {
        GameRun.SignIn();
        App.ScreenOverlay.FadeTime = 0;
        OfflineBattle.Start(
            scene.Host, App.UserProfile!, GameData.Current.OfflineBattle, GameData.Current.Maps.First(m => ((DataRecord)m).Name == map));
        scene.Host.Scenes.Lasting.Add(new Stand());
    }

    public sealed class HarvestRidge() : RangePage("Harvest Ridge");

    public sealed class OldHarbour() : RangePage("Old Harbour");

    public sealed class QuarryNine() : RangePage("Quarry Nine");

    public sealed class SaltmarshCrossing() : RangePage("Saltmarsh Crossing");

    public sealed class StationTwelve() : RangePage("Station Twelve");

    /// <summary>Keeps the tanks in place.</summary>
    private sealed class Stand : Component
    {
        protected override void OnPhysicsStep()
        {
            if (App.NetworkManager.LocalController is not { } player)
                return;
            foreach (var bot in Host.Scenes.FindAll<AIController>())
                bot.Enabled = false;
            var (place, ahead) = (player.Object.Position, FindOpenWay(player));
            Host.Scenes.Find<InputController>()!.Enabled = false;
            player.TurretAngle(Maths.ToEuler(Maths.LookRotation(ahead)).Y - player.Object.Angles.Y);
            var number = 0;
            // The counter rises only in the last argument, after the position has used it: the
            // enemies stand at -8, 0 and 8 degrees from the open way, turned by 0, 60 and 120.
            foreach (var enemy in App.NetworkManager.SpawnedOnClient.Where(t => t.Team != player.Team).Take(3))
                enemy.Object.SetPose(place + Maths.Euler(0, (8 * number) - 8, 0).Rotate(ahead * Range), Maths.Euler(0, 60 * number++, 0));
        }

        /// <summary>Finds a direction without obstacles.</summary>
        private Vector3 FindOpenWay(TankController player)
        {
            var (best, most) = (Vector3.UnitZ, 0f);
            for (var yaw = 0; yaw < 360; yaw += 10)
            {
                var way = Maths.Euler(0, yaw, 0).Rotate(Vector3.UnitZ);
                // The ray starts 1.5 above the tank's position and tests walls only; without a hit
                // the way counts as 90 long.
                var room = Host.Get<PhysicsWorld>().RayCast(
                    player.Object.Position + (Vector3.UnitY * 1.5f), way, out var hit, 90, Layers.Mask(Layers.Wall)) ? hit.Distance : 90;
                // Only a longer way replaces the best, so among equals the smallest yaw wins and
                // the choice doesn't flicker between steps.
                if (room > most)
                    (best, most) = (way, room);
            }
            return best;
        }
    }
}
