/*
 * Stages offline battles for the gallery, each page bringing the battle to a certain moment by the
 * time ShotAfter gives. Make starts the battle and adds a Driver, which from then on presses keys
 * on a fixed schedule and calls the page's Act in every frame in which a local tank exists. Pages
 * override Act to move tanks, cause damage or take over the controls. As Act is called repeatedly,
 * single events are guarded by a _done field or by the state of the tank.
 */
using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Battle.Sim.Bots;
using Duskroll.Battle.View.Hud;
using Duskroll.Data;
using Duskroll.Engine.Input;
using Duskroll.Players;
using Duskroll.Shell;

namespace Duskroll.Gallery.Battle;

/// <summary>A real offline battle against bots, with the complete interface. A script controls the player's tank.</summary>
internal class BattlePage : GalleryPage
{
    public override string Name => "battle/battle";

    public override float ShotAfter => 16;

    public override void Make(Scene scene)
    {
        // Signing in must come first, as the profile is read straight afterwards. The number of
        // battles must be set before Start receives that profile.
        GameRun.SignIn();
        var profile = App.UserProfile!;
        profile.Stats = profile.Stats with { Battles = Battles };
        App.ScreenOverlay.FadeTime = 0;
        OfflineBattle.Start(scene.Host, profile, Play);
        scene.Host.Scenes.Lasting.Add(new Driver { Acts = Act });
    }

    protected virtual PlayData Play => GameData.Current.OfflineBattle;

    /// <summary>Number of battles that the player has fought.</summary>
    protected virtual int Battles => 48;

    /// <summary>Called each frame with the seconds since the start, for actions besides driving.</summary>
    protected virtual void Act(float time, TankController player)
    {
    }

    /// <summary>Stops the player and all bots from driving and firing.</summary>
    protected static void HoldStill(TankController player)
    {
        // The input is switched off before the direction is cleared; otherwise the keys held by
        // the Driver could set the tank moving again. The bots are treated in the same order.
        player.Host.Scenes.Find<InputController>()!.Enabled = false;
        player.MoveDirection(Vector2.Zero);
        foreach (var bot in player.Host.Scenes.FindAll<AIController>())
        {
            bot.Enabled = false;
            bot.MyTankController.MoveDirection(Vector2.Zero);
        }
    }

    /// <summary>
    /// Plays the part of the user by posting key events to Devices, so the battle's normal input
    /// handling is at work. A page that wants to steer the tank itself must therefore disable the
    /// InputController.
    /// </summary>
    internal sealed class Driver : Component
    {
        private readonly HashSet<Key> _held = [];

        public required Action<float, TankController> Acts { get; init; }

        protected override void OnFrame()
        {
            // Until the local tank exists, no key is pressed and Act isn't called, so a page can
            // rely on its player argument.
            if (App.NetworkManager.LocalController is not { } player)
                return;
            var time = (float)Clock.Time;
            // Driving repeats every 12 seconds and firing every 2. At 18.5 seconds the remainders
            // are 6.5 and 0.5: W and A are held, and Space is up.
            Hold(Key.W, time % 12 is > 3 and < 9);
            Hold(Key.A, time % 12 is > 6 and < 7);
            Hold(Key.Space, time % 2 < 0.2f);
            Acts(time, player);
        }

        private void Hold(Key key, bool held)
        {
            // Add returns false for a key already held and Remove for one that isn't, so an event
            // is posted only when the state changes.
            if (held ? !_held.Add(key) : !_held.Remove(key))
                return;
            Host.Get<Devices>().Post(held ? InputEvent.KeyDown(key) : InputEvent.KeyUp(key));
        }
    }
}

/// <summary>An automatic player, to watch a whole battle.</summary>
internal sealed class FightPage : BattlePage
{
    public override string Name => "battle/fight";

    public override float ShotAfter => 24;

    protected override void Act(float time, TankController player)
    {
        // The tank's AIController doubles as the sign that the change has been made; AddOfflineBot
        // must attach one, or this would be repeated each frame.
        if (player.Get<AIController>() != null)
            return;
        player.Host.Scenes.Find<InputController>()!.Enabled = false;
        BotFactory.AddOfflineBot(player).Difficulty = AIController.DifficultyLevel.Hard;
    }
}

internal sealed class NewcomerPage : BattlePage
{
    /// <summary>
    /// With no battles fought, the profile counts as that of a new player; the rest of the script
    /// is unchanged.
    /// </summary>
    protected override int Battles => 0;

    public override string Name => "battle/newcomer";

    public override float ShotAfter => 3.4f;
}

/// <summary>An enemy on the road ahead, seen through the scope.</summary>
internal sealed class ScopePage : BattlePage
{
    private bool _done;

    public override string Name => "battle/scope";

    public override float ShotAfter => 3.9f;

    protected override void Act(float time, TankController player)
    {
        if (time < 2.5f)
            return;
        // First throws if no enemy has spawned, which is one reason to wait for 2.5 seconds before
        // this.
        var enemy = App.NetworkManager.SpawnedOnClient.First(t => t.Team != player.Team);
        // Repeated in every frame, so the enemy stays 45 ahead in the line of fire even when it
        // drives or the player turns. The scope, by contrast, is pressed only once.
        enemy.Object.Position = player.Object.Position + (player.FireDirection * 45);
        if (!_done)
            player.Host.Scenes.Find<InputController>()!.ScopePress();
        _done = true;
    }
}

internal sealed class HitPage : BattlePage
{
    private bool _done;

    public override string Name => "battle/hit";

    public override float ShotAfter => 6.1f;

    protected override void Act(float time, TankController player)
    {
        if (time > 5.9f && !_done)
        {
            var enemy = App.NetworkManager.SpawnedOnClient.First(t => t.Team != player.Team);
            // The tank on which this is called is the one that is hit, and the first argument is
            // the shooter: here the enemy hits the player, 0.2 seconds before the picture.
            player.ServerRegisterUserShot(enemy, player.StandardAmmo, player.Object.Position, Vector3.UnitZ, TankController.TankArea.Side);
        }
        _done = time > 5.9f;
    }
}

/// <summary>Three enemies in front of the player; the nearest has just been hit.</summary>
internal sealed class DuelPage : BattlePage
{
    private bool _done;

    public override string Name => "battle/duel";

    public override float ShotAfter => 3.5f;

    protected override void Act(float time, TankController player)
    {
        if (time < 2.5f)
            return;
        var ahead = player.FireDirection;
        var place = 0;
        foreach (var enemy in App.NetworkManager.SpawnedOnClient.Where(t => t.Team != player.Team).Take(3))
            enemy.Object.Position =
                player.Object.Position + (ahead * (24 + (9 * place))) + (Vector3.Cross(Vector3.UnitY, ahead) * (place++ * 7));
        if (time > 3.1f && !_done)
        {
            // The same query without reordering yields the enemy that was placed first, at
            // distance 24, which makes it the nearest.
            var target = App.NetworkManager.SpawnedOnClient.First(t => t.Team != player.Team);
            target.ServerRegisterUserShot(
                player, player.StandardAmmo, target.Object.Position + Vector3.UnitY, -ahead, TankController.TankArea.Front);
            player.Host.Scenes.Find<GameHud>()!.ShowAccolade(KillAccolades.DoubleKill, 0, "");
        }
        _done = time > 3.1f;
    }
}

/// <summary>All tanks close together in front of the player: each name must be readable.</summary>
internal sealed class CrowdPage : BattlePage
{
    private bool _done;

    public override string Name => "battle/crowd";

    public override float ShotAfter => 7;

    protected override void Act(float time, TankController player)
    {
        // Runs in every frame, so the player stands still from the start, while the tanks are
        // placed just once after 5 seconds.
        player.Host.Scenes.Find<InputController>()!.Enabled = false;
        player.MoveDirection(Vector2.Zero);
        if (time < 5 || _done)
            return;
        _done = true;
        var place = 0;
        foreach (var tank in App.NetworkManager.SpawnedOnClient.Where(tank => tank != player))
            tank.Object.Position = player.Object.Position + (player.FireDirection * (24 + (place / 3 * 7)))
                + (Vector3.Cross(Vector3.UnitY, player.FireDirection) * ((place++ % 3) - 1) * 6);
    }
}

/// <summary>The scene of the picture in README.md: one enemy explodes, the next is in the sight.</summary>
internal sealed class ClashPage : BattlePage
{
    /// <summary>
    /// X is the offset to the side and Y the distance ahead, both relative to the direction of the
    /// player's hull.
    /// </summary>
    private static readonly Vector2[] _places = [new(-5, 21), new(2.5f, 30), new(9, 25), new(-15, 40)];

    private bool _done;

    public override string Name => "battle/clash";

    public override float ShotAfter => 7.2f;

    protected override void Act(float time, TankController player)
    {
        player.Host.Scenes.Find<InputController>()!.Enabled = false;
        player.MoveDirection(Vector2.Zero);
        var enemies = App.NetworkManager.SpawnedOnClient.Where(t => t.Team != player.Team).ToList();
        // The poses are set anew for 0.2 seconds, then the bots are free to move. The angles are
        // 150, 190, 230 and 270 relative to the player, so no two enemies face the same way.
        for (var i = 0; i < enemies.Count && time is > 6 and < 6.2f; i++)
            enemies[i].Object.SetPose(
                player.Object.Position + player.Object.Rotation.Rotate(new Vector3(_places[i].X, 0, _places[i].Y)),
                player.Object.Rotation * Maths.Euler(0, 150 + (40 * i), 0));
        // The damage comes once, 0.45 seconds before the picture, so that the explosion is under
        // way; the player's own shot follows at 7.02.
        if (time > 6.75f && !_done)
            enemies[0].InflictDamage(9999, player, null);
        _done = time > 6.75f;
        player.FireButtonState(time > 7.02f);
    }
}

internal sealed class DestroyedPage : BattlePage
{
    public override string Name => "battle/destroyed";

    public override float ShotAfter => 22;

    protected override void Act(float time, TankController player)
    {
        // Checking IsAlive makes the damage a single event, and also covers a player whom the bots
        // have already destroyed. Four seconds remain until the picture.
        if (time > 18 && player.IsAlive)
            player.InflictDamage(9999, App.NetworkManager.SpawnedOnClient.First(t => t.Team != player.Team), null);
    }
}

internal sealed class ResultPage : BattlePage
{
    public override string Name => "battle/result";

    /// <summary>
    /// No Act is overridden here or in the next page: only the time decides what is seen, so both
    /// values depend on how long the battle in Play lasts.
    /// </summary>
    public override float ShotAfter => 66;
}

internal sealed class LastSecondsPage : BattlePage
{
    public override string Name => "battle/last-seconds";

    public override float ShotAfter => 56.15f;
}
