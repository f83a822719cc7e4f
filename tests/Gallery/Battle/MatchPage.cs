/*
 * Runs an offline battle on a map built in code, with a component at the controls of the local
 * tank. Make registers MakeMap under the guid of the play's map scene before it starts the battle,
 * so that loading this scene yields the test ground. MakeMap adds the camera, the spawn points and
 * the autopilot, which picks the nearest living enemy anew in each frame.
 */
using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Battle.View.Cameras;
using Duskroll.Data;
using Duskroll.Engine.Drawing;
using Duskroll.Players;
using Duskroll.Shell;

namespace Duskroll.Gallery.Battle;

/// A battle of bots, one of which drives the player's tank, with all there is to see and to hear.
internal sealed class MatchPage : GalleryPage
{
    public override string Name => "battle/match";

    public override float ShotAfter => 26;

    public override void Make(Scene scene)
    {
        var host = scene.Host;
        var data = GameData.Current;
        var play = data.Plays.First(p => ((DataRecord)p).Name == "Offline Battle");
        host.Scenes.Register(play.MapSceneData.MapScene!.Guid!, MakeMap);
        var player = new LocalProfile(App.UserProfileData, UniqueId.Generate(), UniqueId.Generate(), default, default)
        {
            Nickname = "Player",
            EquippedTank = data.Tanks.First(t => t.Name == "Hawthorn").CreateItem(),
            EquippedAmmoDatas = [data.StandardAmmo!.CreateItem()],
        };
        OfflineBattle.Start(host, player, play);
    }

    private static void MakeMap(Scene scene)
    {
        Proving.Make(scene);
        var camera = scene.Add(new GameCamera { Components = { new Camera() } });
        camera.Object.Tag = Camera.MainTag;
        for (var i = 0; i < 8; i++)
        {
            var way = Maths.Euler(0, i * 45, 0);
            var point = scene.Add(new TankSpawnPoint(i % 2 == 0 ? GameTeam.A : GameTeam.B));
            // The points form a circle of radius 38, teams alternating, each facing the centre: i
            // = 0 stands at (0, 0, -38) and looks along +Z.
            point.Object.SetPose(way.Rotate(new Vector3(0, 0, -38)), way);
        }
        scene.Add(new Autopilot());
    }

    /// Chases and shoots the nearest enemy.
    private sealed class Autopilot : Component
    {
        protected override void OnFrame()
        {
            if (App.NetworkManager.LocalController is not { IsAlive: true } tank)
                return;
            var from = tank.Object.Position;
            var enemy = App.NetworkManager.SpawnedOnClient.Where(other => other.Team != tank.Team && other.IsAlive)
                .MinBy(other => Vector3.Distance(other.Object.Position, from));
            if (enemy == null)
                return;
            var way = enemy.Object.Position - from;
            // Atan2 with X first gives the yaw measured from +Z. Subtracting the hull's yaw makes
            // it relative to the hull: 90 in the world is 60 for a hull at 30.
            tank.TurretAngle((MathF.Atan2(way.X, way.Z) * Maths.ToDegrees) - tank.Object.Angles.Y);
            tank.MoveDirection(way.Length() > 22 ? Vector2.UnitY : Vector2.UnitX);
            tank.FireButtonState(tank.FireHitsTank(tank.FireDirection));
        }
    }
}
