/*
 * Opens the onboarding battle with the tutorial marked unfinished, and plays it through a
 * component that posts key events and forces the turret. The component sits among the lasting
 * scenes and returns early until the offline player's tank has spawned and the clock has reached
 * its start time. That time is infinite in the base page, so there the script stays idle; the
 * derived page sets it to 3 seconds.
 */
using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Engine.Input;
using Duskroll.Players;
using Duskroll.Shell;

namespace Duskroll.Gallery.Battle;

/// <summary>A newcomer's tutorial battle. A script follows the instructions.</summary>
internal class FirstBattlePage : GalleryPage
{
    public override string Name => "battle/first-drive";

    public override float ShotAfter => 6;

    /// <summary>Seconds after the first frame when the script starts: it drives, looks at the scarecrow, drives on, and fires.</summary>
    protected virtual float Drives => float.PositiveInfinity;

    public override void Make(Scene scene)
    {
        GameRun.SignIn();
        var profile = App.UserProfile!;
        profile.TutorialFinished = false;
        App.ScreenOverlay.FadeTime = 0;
        App.GoToOnboardingBattle();
        scene.Host.Scenes.Lasting.Add(new Newcomer { From = Drives });
    }

    private sealed class Newcomer : Component
    {
        private readonly HashSet<Key> _held = [];

        public float From { get; init; }

        protected override void OnFrame()
        {
            if (App.NetworkManager.SpawnedOnClient.FirstOrDefault(tank => tank.OfflineLocalPlayer) is not { } player || Clock.Time < From)
                return;
            var input = Host.Scenes.Find<InputController>()!;
            var z = player.Object.Position.Z;
            Hold(Key.W, z < -21);
            if (z > -22)
            {
                // While shots are disabled the turret turns to the first point, afterwards to the
                // second, which is also the only one fired at.
                var way = input.ShotDisabled ? new Vector3(-10.4f, 0, -11) : new Vector3(0.2f, 0, 30.4f);
                var yaw = MathF.Atan2(way.X - player.Object.Position.X, way.Z - z) * Maths.ToDegrees;
                input.ForceInput(Maths.LerpAngle(input.TurretRotation, yaw, Clock.Delta * 3), false);
                Hold(Key.Space, !input.ShotDisabled && MathF.Abs(Maths.DeltaAngle(player.TurretTransform.Angles.Y, yaw)) < 0.4f);
            }
        }

        private void Hold(Key key, bool held)
        {
            // Add and Remove return false if the key already is in the wanted state, so holding W
            // for many frames posts a single KeyDown.
            if (held ? !_held.Add(key) : !_held.Remove(key))
                return;
            Host.Get<Devices>().Post(held ? InputEvent.KeyDown(key) : InputEvent.KeyUp(key));
        }
    }
}

internal sealed class FirstBattleAimPage : FirstBattlePage
{
    public override string Name => "battle/first-aim";

    public override float ShotAfter => 11;

    protected override float Drives => 3;
}
