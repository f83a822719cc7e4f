/*
 * Runs the onboarding battle as one routine that goes through its steps in order: drive through
 * the light, look at the scarecrow, hit the enemy, watch the explosion and collect the reward.
 * Each step shows its words and hint through Begin, enables the controls it needs in the flow, and
 * waits for a flag that a callback sets. The callbacks are connected before the flow starts
 * checking, so that no event is missed. The later steps take over the camera and the interface,
 * then throw the turret into the pond in slow motion and start the cutscene there.
 */
using System.Collections;
using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Battle.View.Cameras;
using Duskroll.Battle.View.Hud;
using Duskroll.Battle.View.Tanks;
using Duskroll.Core.Audio;
using Duskroll.Data;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Platform;
using Duskroll.Players;

namespace Duskroll.Battle.View.Onboarding;

/// <summary>Script of the onboarding battle, about two minutes long: drive, aim, fire and win.</summary>
public sealed partial class FirstBattle : Component
{
    private const float PauseBetween = 0.7f;
    private const float GateTime = 0.8f;
    private const float BurstView = 56;

    /// <summary>Cosine of the angle within which a target counts as visible ahead.</summary>
    private const float AheadCosine = 0.97f;

    /// <summary>Height in metres at which the arrow floats above the enemy.</summary>
    private const float EnemyHeight = 3.4f;

    /// <summary>Duration of the turret's flight in real seconds, and its height in metres.</summary>
    private const float FlightTime = 2.6f;
    private const float FlightHeight = 3.4f;

    /// <summary>Height in metres of the turret's roof.</summary>
    private const float RoofHeight = 0.8f;

    /// <summary>
    /// Camera position and the point it looks at during the explosion. MakeFlight starts its path
    /// with the same pair.
    /// </summary>
    private static readonly (Vector3 From, Vector3 To) _burstCamera = (new(-2.2f, 1.9f, 21.6f), new(4.6f, 2.75f, 32));

    /// <summary>
    /// Set by OnHit and never cleared. It is a field because a hit may come while Fire is still
    /// waiting for the player to find the enemy.
    /// </summary>
    private bool _isHit;

    protected override void OnStart()
    {
        // The seats are offsets in the scarecrow's own axes: the outer crows are 0.95 to each side
        // at a height of 2.84, the middle one at 3.98. Their yaws are 94, 134 and 174 degrees.
        for (var i = 0; i < _crows.Length; i++)
            _crows[i].Sit(
                _scarecrowPlace + Maths.Euler(0, 134, 0).Rotate(new Vector3((i - 1) * 0.95f, i == 1 ? 3.98f : 2.84f, 0)),
                134 + (40 * (i - 1)));
        _drake.Swim(_pond + new Vector3(-2.2f, 0, -0.6f), 1.1f);
        _otherDrake.Swim(_pond + new Vector3(1.6f, 0, 1.4f), 0.9f, 4);
        _whiteDuck.Swim(_pond + new Vector3(0.4f, 0, -1.8f), 0.8f, 8);
        // The overlay stays invisible until Play has seen the loading end.
        _overlay.Alpha = 0;
        StartRoutine(Play());
    }

    /// <summary>Disables the removal of inactive players.</summary>
    protected override void OnFrame() => Host.Scenes.Find<GameHud>()?.LimitTime = 0;

    private IEnumerator Play()
    {
        // Both waits are needed: the tank must be active and visible, and the loading indicator
        // must be gone, before the first hint starts its clock.
        yield return Wait.Until(() => _player is { Active: true, TankVisual.Visible: true });
        yield return Wait.While(static () => App.Instance.ShowLoadingIndicator);
        var hud = Host.Scenes.Find<GameHud>()!;
        hud.HideMatchPanels();
        hud.TutorialReward = _reward;
        _flow.KillCam = Host.Scenes.Find<NewKillCam>();
        _flow.SightAimState(false);
        _overlay.Alpha = 1;
        // Each nested routine runs to its end before the next one starts.
        yield return Drive();
        yield return Aim();
        yield return Fire();
        yield return Burst();
        yield return Win();
    }

    /// <summary>
    /// Covers two steps of the flow: step 0 ends with the first movement, step 1 when the player
    /// crosses the light. The flow's numbers therefore run ahead of the marks, which count only
    /// four steps.
    /// </summary>
    private IEnumerator Drive()
    {
        var isThrough = false;
        _light.Crossed = () => isThrough = true;
        var keys = Begin(0, Texts.DriveToTheLight, ControlHint.Drive());
        _pointer.PointTo(_light.Object);
        _flow.JoystickState(true);
        _flow.MovedEvent = () =>
        {
            keys.Use();
            _flow.FinishedStep0();
        };
        _flow.StartCheckMove();
        yield return Wait.Until(() => isThrough);
        _pointer.PointTo(null);
        _flow.FinishedStep1();
        // Runs beside the script. The gate takes 0.8 seconds and the pause 0.7, so the next step
        // begins just before the gate shuts.
        StartRoutine(CloseGate());
        yield return Wait.Seconds(PauseBetween);
    }

    private IEnumerator Aim()
    {
        var isSeen = false;
        var mouse = Begin(1, Texts.LookAtScarecrow, PointTo(_scarecrow));
        _pointer.PointTo(_scarecrow);
        _flow.TurrentState(true);
        _flow.SightAimState(true);
        (_flow.AimAt, _flow.AimToEnemyEvent) = (_scarecrow, () => isSeen = true);
        _flow.StartCheckAnimEnemy();
        // The flow sets the flag through AimToEnemyEvent, which is why the target and the callback
        // are assigned before the check starts.
        yield return Wait.Until(() => isSeen);
        mouse.Use();
        _pointer.PointTo(null);
        _flow.FinishedStep2();
        yield return Startle();
    }

    private IEnumerator Fire()
    {
        // The flow receives the hit first, so it knows the position before _isHit lets the script
        // continue.
        _enemy.ShotTaken += _flow.EnemyHitPos;
        _enemy.ShotTaken += OnHit;
        ControlHint? key = null;
        _flow.ShotButtonState(true);
        // With a keyboard the fire button isn't needed.
        if (!Device.IsPhone)
            Host.Scenes.Find<GameHud>()?.HideShotButton();
        _pointer.PointTo(_enemy.Object, EnemyHeight);
        // The player may have turned around for the scarecrow, and has to find the enemy first.
        if (!IsAhead(_enemy.Object))
        {
            var mouse = Begin(2, Texts.StuckInTheMud, PointTo(_enemy.Object));
            yield return Wait.Until(() => _isHit || IsAhead(_enemy.Object));
            mouse.Use();
        }
        // A shot may already have hit during the search. Then the fire hint is left out, and key
        // stays null.
        if (!_isHit)
            key = Begin(2, Texts.StuckInTheMud, ControlHint.Fire());
        yield return Wait.Until(() => _isHit);
        key?.Use();
        _pointer.PointTo(null);
        _flow.FinishedStep3();
    }

    /// <summary>
    /// Makes the aiming hint and, if it has arrows, a signal that controls them from the turret's
    /// direction to the target. The thumb hint has no arrows and gets no signal.
    /// </summary>
    private ControlHint PointTo(SceneObject target)
    {
        var mouse = ControlHint.Aim();
        if (mouse is { Left: { } left, Right: { } right })
            mouse.Object.Add(
                new OnboardingSignalEnemy(_player.TurretTransform, target)
                {
                    LeftArrow = left.Object, RightArrow = right.Object, CosineOffsetMagnitude = AheadCosine,
                });
        return mouse;
    }

    /// <summary>
    /// Compares the direction from the turret to the target with the camera's view. A cosine of
    /// 0.97 allows about 14 degrees to each side. Without a main camera the answer is true, so that
    /// Fire doesn't wait for a search that can't be measured.
    /// </summary>
    private bool IsAhead(SceneObject target) =>
        Camera.Main is not { } camera || Vector3.Dot(
            Vector3.Normalize(target.Position - _player.TurretTransform.Position), camera.Object.Forward) > AheadCosine;

    /// <summary>Shows the shot again in the kill camera, and then the explosion in slow motion.</summary>
    private IEnumerator Burst()
    {
        _flow.ShotButtonState(false);
        _flow.JoystickState(false);
        _flow.TurrentState(false);
        _flow.DisableOrbitCamera();
        _flow.HideHud();
        // The player's tank could block the camera.
        _player.TankVisual.Render(false);
        Begin(3, Texts.MindTheDucks, null);
        if (Camera.Main is { } camera)
        {
            camera.Object.SetPose(_burstCamera.From, Maths.LookRotation(_burstCamera.To - _burstCamera.From));
            (camera.FieldOfView, camera.HazeShare) = (BurstView, 1);
            camera.ResetView();
        }
        var hasLanded = false;
        _flow.StartKillCam(() => hasLanded = true);
        // The explosion must wait for the end of the replay, which calls back here.
        yield return Wait.Until(() => hasLanded);
        // Ensures the destruction, whatever damage the shot has caused.
        if (_enemy.IsAlive)
            _enemy.InflictDamage(_enemy.Energy, _player, null);
        _stuck.GiveUp();
        var blast = BattleEffects.MakeBlast(0.8f);
        Object.AddChild(blast.Object);
        blast.Play(_mud + new Vector3(0, 0.4f, 0));
        Play("explosion", _mud);
        _drake.FlyOff(new(-0.3f, 0.42f, 0.6f));
        _otherDrake.FlyOff(new(0.5f, 0.35f, 0.9f));
        _whiteDuck.FlyOff(new(0.9f, 0.4f, -0.2f));
        yield return ThrowTurret();
    }

    private IEnumerator Win()
    {
        var hasFlown = false;
        // Connected before the start, so that the end of the flight can't be missed.
        _cutscene.CutSceneEnded = () => hasFlown = true;
        _cutscene.StartCutscene();
        _wren.Active = false;
        // Brings two of the ducks back from their flight onto small circles near the turret, in
        // view of the camera's last position. The drake is already sitting on the turret, if there
        // was one to throw.
        _otherDrake.Swim(new(12.75f, PondLevel, 28.2f), 0.25f, 3);
        _whiteDuck.Swim(new(13.4f, PondLevel, 33.6f), 0.3f, 1);
        yield return Wait.Until(() => hasFlown);
        Play("quack", _inThePond);
        _flow.FinishedStep4();
        _steps.Position = new(0, -232);
        App.PlayResultMusic(true);
        _reward.Collected = _flow.ExitDelay;
        if (App.UserProfile is { } profile)
        {
            // The rewards are granted in ShowReward, before it opens the window.
            var (silver, gold) = (profile.SoftCurrency, profile.HardCurrency);
            // The reward is the difference to the balance read before. If silver goes from 500 to
            // 800, the window shows 300. Count listens only during ShowReward, so later changes
            // don't alter the numbers.
            void Count() => (_reward.Silver, _reward.Gold) = (profile.SoftCurrency - silver, profile.HardCurrency - gold);
            profile.TutorialDoneChanged += Count;
            _flow.ShowReward();
            profile.TutorialDoneChanged -= Count;
        }
        _flow.HideHud();
    }

    /// <summary>
    /// Marks the step, shows the words and puts the hint on the overlay. An earlier hint isn't
    /// removed here; the caller has to call Use on it. Without a hint the result is null despite
    /// its type, so such a caller must not use it.
    /// </summary>
    private ControlHint Begin(int step, string words, ControlHint? hint)
    {
        _marks[step].Begin();
        _wren.Active = true;
        _wren.Say(words);
        if (hint != null)
            _overlay.Object.AddChild(hint.Object);
        return hint!;
    }

    private void OnHit(AmmoData ammo, Vector3 point, Vector3 normal) => _isHit = true;

    private IEnumerator CloseGate()
    {
        for (var part = 0f; part < 1;)
        {
            // The minimum lets the last pass end at exactly 1, and so at 90 degrees. The square
            // makes the gate speed up: after half the time it has turned 22 of its 88 degrees.
            part = MathF.Min(1, part + (Clock.Delta / GateTime));
            _gate.Rotation = Maths.Euler(0, Maths.Lerp(GateOpen, 90, part * part), 0);
            yield return null;
        }
        Play("collision", _gate.Position);
    }

    /// <summary>The scarecrow's helmet slips down, and the crows fly away.</summary>
    private IEnumerator Startle()
    {
        var helmet = _scarecrow.Find("Helmet")!;
        // Each frame is calculated from this starting pose, so that no error adds up over the
        // frames.
        var (place, turn) = (helmet.LocalPosition, helmet.LocalRotation);
        Play("wings", _scarecrow.Position);
        for (var i = 0; i < _crows.Length; i++)
            _crows[i].FlyOff(new((i - 1) * 0.8f, 0.5f, 0.7f));
        for (var part = 0f; part < 1;)
        {
            part = MathF.Min(1, part + (Clock.Delta / 0.35f));
            helmet.LocalPosition = place - new Vector3(0, 0.27f * part * part, -0.03f * part);
            helmet.LocalRotation = turn * Maths.Euler(14 * part, 0, -10 * part);
            yield return null;
        }
        yield return Wait.Seconds(PauseBetween);
    }

    /// <summary>Animates the turret from the explosion into the pond.</summary>
    private IEnumerator ThrowTurret()
    {
        // Without a turret there is no flight, no splash and no slow motion, and the script goes
        // on with Win.
        if (_enemy.TankVisual.Turret is not { } turret)
            yield break;
        var slow = Object.Add(new TurretTime());
        // Detached from the tank, so that the turret can fly on its own. The start pose is read
        // after this.
        turret.SetParent(Object);
        var (from, to) = (turret.Position, _inThePond);
        var (first, last) = (turret.Rotation, Maths.Euler(-13, 160, 0));
        var smoke = MakeTrail();
        turret.AddChild(smoke.Object);
        smoke.Play();
        for (var part = 0f; part < 1;)
        {
            // Real time, because the loop itself slows the clock: scaled time would stretch the
            // 2.6 seconds many times over.
            part = MathF.Min(1, part + (Clock.UnscaledDelta / FlightTime));
            slow.Set(part);
            // A parabola that is 0 at both ends and reaches the full 3.4 metres at half the flight
            // (4 * 3.4 * 0.5 * 0.5).
            var arc = 4 * FlightHeight * part * (1 - part);
            // The roll is one whole turn, so at the end it adds nothing and the turret lies
            // exactly in its last rotation.
            turret.SetPose(
                Vector3.Lerp(from, to, part) + new Vector3(0, arc, 0), Maths.Slerp(first, last, part) * Maths.Euler(0, 0, -360 * part));
            yield return null;
        }
        slow.Destroy();
        smoke.Stop();
        var splash = new Splash();
        Object.AddChild(splash.Object);
        splash.Object.Position = _inThePond with { Y = PondLevel + 0.02f };
        splash.Play();
        Play("splash", _inThePond);
        yield return Wait.Seconds(0.5f);
        Play("quack", _inThePond);
        // The drake lands on the roof, 0.8 above the turret's final position. Sit also ends its
        // flight and folds the wings away.
        _drake.Sit(_inThePond + new Vector3(0, RoofHeight, 0), 120);
    }

    private static ParticleEffect MakeTrail()
    {
        var smoke = new Material(Shader.Clear, "Trail");
        smoke.SetTexture("_MainTex", Textures.Smoke);
        // The smoke is emitted per metre and not per second, so its density follows the turret's
        // path rather than the slowed clock. The last colour is fully transparent, so the puffs
        // fade out.
        return new()
        {
            Name = "Trail", Loops = true, RatePerMetre = 5, Speed = new(0, 0.4f), Lifetime = new(1, 2), Size = new(0.35f, 0.75f),
            Growth = [0.7f, 1.6f], Spin = new(-20, 20),
            Colors =
            [
                new Color(0xFFA040).Fade(0.9f), new Color(0xB5662C).Fade(0.75f), new Color(0x6B5648).Fade(0.5f),
                new Color(0x6B5648).Fade(0),
            ], Material = smoke,
        };
    }

    private static void Play(string sound, Vector3 place) =>
        AudioSourceExtensions.PlayClipAtPoint(BattleSounds.Current.Get(sound, BattleSounds.Current.World), place);

    /// <summary>Slow motion during the turret's flight.</summary>
    private sealed class TurretTime : SlowMotion
    {
        /// <summary>
        /// Pairs of flight share and time scale. The pace drops to 0.05 after 12 percent of the
        /// flight (about 0.3 seconds), stays there until 85 percent (about 2.2 seconds), and rises
        /// to 0.6 for the landing.
        /// </summary>
        private static readonly Engine.Animation.Curve _pace = Engine.Animation.Curve.Linear(
            (0, 1), (0.07f, 0.9f), (0.12f, 0.05f), (0.85f, 0.05f), (1, 0.6f));

        public void Set(float part) => TimeScale = _pace.At(part);
    }
}
