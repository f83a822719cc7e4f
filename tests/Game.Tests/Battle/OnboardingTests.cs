/*
 * Checks the tutorial's scripts, its reward windows and its pointers inside a running battle whose
 * user has finished no tutorial. Each test places a script or widget in the current scene,
 * triggers it directly and lets battle time pass with the shared SeenBattle, which also collects
 * the reports that the scripts send. Scripts derived from OnboardingScript go through Add, which
 * has them present before the map finishes loading. Times passed to Pass are chosen to lie just
 * beyond the delay or animation under test.
 */
using System.Globalization;
using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Battle.View.Hud;
using Duskroll.Battle.View.Onboarding;
using Duskroll.Battle.View.Unused;
using Duskroll.Data;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Physics;
using Duskroll.Tests.Battle.Hud;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Tests.Battle;

/// <summary>The scripts of the tutorial's battles, as their scenes use them. <see cref="Shell.GameRunTests"/> plays the first battle
/// itself.</summary>
public sealed class OnboardingTests : IDisposable
{
    /// <summary>
    /// Both flags are cleared before the battle begins, so that rewards and reports aren't skipped
    /// as already earned.
    /// </summary>
    private readonly SeenBattle _battle = new(prepare: static user => user.TutorialFinished = user.BattleTutorialFinished = false);

    private Scene Scene => _battle.Host.Scenes.Current;

    public void Dispose() => _battle.Dispose();

    [Fact]
    public void EachStepIsToldOnceAndMarked()
    {
        StepMark[] marks = [new("flag"), new("flag"), new("flag"), new("flag")];
        var flow = Add(new OnboardingFlow { StepMarks = marks });
        flow.FinishedStep0();
        flow.FinishedStep2();
        Assert.Contains("TutorialStep2", _battle.Reports);
        // Remembers the number of reports, so that a repeated step can be shown to add none.
        var told = _battle.Reports.Count;
        flow.FinishedStep2();
        Assert.Equal(told, _battle.Reports.Count);
        _battle.Pass(0.1f);
        // Steps 0 and 2 are finished and their marks rest at scale 1. Step 1 was skipped, so its
        // mark must still have another scale.
        Assert.Equal([1, 1], [marks[0].Scale, marks[2].Scale]);
        Assert.NotEqual(1, marks[1].Scale);
    }

    // A control that the script disables ignores its key, too.
    [Fact]
    public void KeysAndMouseObeyTheScript()
    {
        var flow = Add(new OnboardingFlow());
        var tank = _battle.Place(default, isPlayer: true);
        var (input, devices) = (_battle.Host.Scenes.Find<InputController>()!, _battle.Host.Get<Devices>());
        // The keys and the button go down before the script allows anything and are never
        // released. The tank must stay at z = 0 with all its shells and the scope closed.
        devices.Post(InputEvent.KeyDown(Key.W));
        devices.Post(InputEvent.KeyDown(Key.Space));
        devices.Post(InputEvent.MouseDown(default, MouseButton.Right));
        _battle.Pass(1);
        Assert.Equal((0f, false, tank.MaxShells), (tank.Object.Position.Z, input.ScopeActive, tank.Shells));
        var moved = 0;
        flow.MovedEvent = () => moved++;
        flow.StartCheckMove();
        // W is still held, so allowing the joystick is enough to set the tank moving, without a
        // new key event.
        flow.JoystickState(true);
        flow.ShotButtonState(true);
        _battle.Pass(1);
        Assert.Equal(1, moved);
        Assert.True(tank.Object.Position.Z > 0.5f);
    }

    [Fact]
    public void TheRewardComesOnceAndIsTold()
    {
        var window = new TutorialRewardWindow { Active = false };
        Scene.Add(new Canvas { Children = [window] });
        _battle.Hud.TutorialReward = window;
        var flow = Add(new OnboardingFlow());
        var silver = _battle.User.SoftCurrency;
        flow.HideHud();
        flow.ShowRewardDelay();
        // Slightly more than the reward's delay, which starts with ShowRewardDelay.
        _battle.Pass(3.1f);
        Assert.Equal((true, true, silver + 500), (window.Active, _battle.User.TutorialDone, _battle.User.SoftCurrency));
        // Asking again must not pay another 500, since the first call already marked the tutorial
        // as done.
        flow.ShowReward();
        Assert.Equal(silver + 500, _battle.User.SoftCurrency);
        Assert.Contains(_battle.Reports, static report => report.StartsWith("FinishTutorial", StringComparison.Ordinal));
    }

    // Leaving the battle costs nothing any more, so nobody is asked.
    [Fact]
    public void EscapeCollectsTheFirstReward()
    {
        var (collected, window) = (0, new FirstReward());
        window.Collected = () => collected++;
        Scene.Add(new Canvas { Children = [window] });
        _battle.Hud.TutorialReward = window;
        Add(new OnboardingFlow()).ShowReward();
        Assert.True(OnboardingProgress.IsWon);
        _battle.Hud.HandleEscapeButton();
        // The second press comes after the reward was collected and must neither collect it again
        // nor open a question.
        _battle.Hud.HandleEscapeButton();
        _battle.Pass(0.1f);
        Assert.Equal((1, null), (collected, _battle.Host.Scenes.Find<PopUpBuilder>()));
    }

    [Fact]
    public void TheFirstRewardsGoldCountsOnlyOnce()
    {
        var window = new FirstReward { Silver = 500, Gold = 20 };
        Scene.Add(new Canvas { Children = [window] });
        window.Show();
        List<int> seen = [];
        // Thirty samples 0.05 seconds apart cover 1.5 seconds, enough for the count to run from 0
        // to 20.
        for (var i = 0; i < 30; i++)
        {
            _battle.Pass(0.05f);
            // The window has several counters; the last one below it shows the gold.
            seen.Add(int.Parse(window.GetAllBelow<Counter>().Last().Text, CultureInfo.InvariantCulture));
        }
        Assert.Equal((0, 20), (seen[0], seen[^1]));
        // The samples equal their sorted copy only if the number never falls, which a count that
        // started over would break.
        Assert.Equal(seen.Order(), seen);
    }

    [Fact]
    public void TheTurretIsHeldAtTheLeftUntilItIsLetGo()
    {
        var (reached, ahead) = (0, 0);
        var flow = Add(new OnboardingFlowInverted { AngleReachedEvent = () => reached++, ForwardRotationFinishedEvent = () => ahead++ });
        var input = _battle.Host.Scenes.Find<InputController>()!;
        // Turning to -46 is far enough to raise the event. The following input of 20 must not pull
        // the turret back: it stays at -55 and the event isn't raised again.
        input.ForceInput(-46, false);
        _battle.Pass(0.2f);
        input.ForceInput(20, false);
        _battle.Pass(0.1f);
        Assert.Equal((1, -55f), (reached, input.TurretRotation));
        // Releases the turret, which returns to 0 within 1.2 seconds and reports that once.
        flow.PlayerTankLookForward();
        _battle.Pass(1.2f);
        Assert.Equal((1, 1, 0f), (reached, ahead, MathF.Round(input.TurretRotation)));
    }

    /// <summary>
    /// When the lesson is done, the reward is requested after 2 seconds and the 70 seconds that
    /// follow must not raise the time-up event. Otherwise the clock runs out and its event shows
    /// the reward. Both ways lead to exactly one report.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void TheLessonAgainstTheClockTellsWhetherItWasDone(bool isDone)
    {
        var flow = Add(new OnboardingFlowArena());
        var timeUp = 0;
        flow.TimeUpEvent = () => timeUp++;
        flow.StartGameTime();
        flow.IncrementScore();
        _battle.Pass(2);
        if (isDone)
            flow.ShowRewardDelay();
        else
            flow.TimeUpEvent += flow.ShowReward;
        _battle.Pass(70);
        Assert.Equal(isDone ? 0 : 1, timeUp);
        var told = Assert.Single(_battle.Reports, static report => report.StartsWith("FinishBattleTutorial", StringComparison.Ordinal));
        // The report tells whether the time ran out, hence the negation: a finished lesson must
        // contain "false", a missed one "true".
        Assert.Contains((!isDone).ToString(), told, StringComparison.OrdinalIgnoreCase);
    }

    [Fact]
    public void AModelBurstsButForWhatIsMarked()
    {
        // Three equal parts differ only by tag: the ignored hull gets no body, the track is merely
        // hidden, and the untagged hatch is thrown off as a rigid body.
        var model = new SceneObject("Tank");
        var (hull, track, hatch) = (Part("Hull"), Part("Track"), Part("Hatch"));
        (hull.Tag, track.Tag) = (OnboardingTankExplosion.IgnoredTag, OnboardingTankExplosion.TrackTag);
        var explosion = model.Add(new OnboardingTankExplosion { Force = 30, MaterialDensity = 2 });
        Scene.Add(model);
        _battle.Pass(0.1f);
        explosion.Explode();
        Assert.Equal((null, null, false), (hull.Get<RigidBody>(), track.Get<RigidBody>(), track.Get<MeshRenderer>()!.Enabled));
        // The mass follows from the collider: 2 * 2 * 2 is a volume of 8, and a density of 2 makes
        // it 16.
        Assert.Equal((Layers.ExplodingTank, 16f), (hatch.Layer, hatch.Get<RigidBody>()!.Mass));
        // The script switches itself off once the burst is over, after about 5 seconds.
        _battle.Pass(5.2f);
        Assert.False(explosion.Enabled);

        SceneObject Part(string name)
        {
            var part = new SceneObject(name);
            part.Add(new MeshRenderer(new Mesh(), new Material(Shader.Solid)));
            part.Add(new BoxCollider { Size = new(2), Enabled = false });
            model.AddChild(part);
            return part;
        }
    }

    /// <summary>
    /// The turret stays at the origin looking along +Z. A target exactly ahead or exactly behind
    /// lights neither arrow.
    /// </summary>
    [Theory]
    [InlineData(0, 20, false, false)]
    [InlineData(-20, 0, true, false)]
    [InlineData(20, 0, false, true)]
    [InlineData(0, -20, false, false)]
    public void AnArrowPointsToTheSideOfWhatIsOutOfSight(float x, float z, bool left, bool right)
    {
        var (turret, target, arrows) = (new SceneObject("Turret"), new SceneObject("Target") { Position = new(x, 0, z) }, new[]
        {
            new SceneObject("Left"), new SceneObject("Right"),
        });
        foreach (var item in arrows.Append(turret).Append(target))
            Scene.Add(item);
        Scene.Add(new OnboardingSignalEnemy(turret, target) { LeftArrow = arrows[0], RightArrow = arrows[1] });
        _battle.Pass(0.1f);
        Assert.Equal((left, right), (arrows[0].Active, arrows[1].Active));
    }

    // Newcomers lose sight of the light and of the first enemy, and look for them on the wrong side.
    [Fact]
    public void ThePointerFollowsTheTargetAllAround()
    {
        var pointer = new TargetPointer();
        var target = new SceneObject("Target");
        Scene.Add(new Canvas { Children = [pointer] });
        Scene.Add(target);
        pointer.PointTo(target);
        // A target in sight needs no pointer. One almost straight behind but slightly to the left,
        // at (-1, -30), still points left, the shorter way to turn.
        Assert.Equal(["", "left", "right", "left"], [Look(0, 30), Look(-30, 5), Look(30, -5), Look(-1, -30)]);
        // With the second argument given, the plate also appears over a target that is in sight.
        pointer.PointTo(target, 3);
        Assert.Equal(["above", "right"], [Look(2, 30), Look(30, 0)]);
        pointer.PointTo(null);
        Assert.Equal("", Look(30, 0));

        string Look(float x, float z)
        {
            target.Position = new(x, 0, z);
            _battle.Pass(0.1f);
            // The plate's horizontal place tells the side: beyond 600 to either side it sits at
            // the edge, and anything between counts as above the target. An inactive plate reads
            // as an empty string.
            var plate = pointer.Object.Children[0];
            return !plate.Active ? "" : plate.LocalPosition.X switch { < -600 => "left", > 600 => "right", _ => "above" };
        }
    }

    /// <summary>Adds a script to a scene whose map has finished loading. The map's scenes aren't registered here, so it loads at
    /// once.</summary>
    private T Add<T>(T script) where T : OnboardingScript
    {
        // The loader starts disabled, so that the script is already running when loading ends and
        // can react to it. Enabling it 0.1 seconds later and waiting half a second completes the
        // load, which is asserted before the script is returned.
        var loader = Scene.Add(new MapLoader(GameData.Current.Maps[0]) { Enabled = false });
        Scene.Add(script);
        _battle.Pass(0.1f);
        loader.Enabled = true;
        _battle.Pass(0.5f);
        Assert.True(loader.IsScenesLoaded);
        return script;
    }
}
