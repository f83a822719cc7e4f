/*
 * Supplies the actions from which the first battle is scripted: switches for interface parts,
 * checks on the player, a replay of the shot, step marks and the reward. The order of the steps is
 * left to the caller. Checks run as routines that look once per frame and answer through
 * MovedEvent or AimToEnemyEvent. EnemyHitPos has to come before StartKillCam, as it stores the end
 * point of the replay. The base class calls SetUpHud once the map is loaded, and the state methods
 * then bring the controls back one by one.
 */
using System.Collections;
using Duskroll.Battle.View.Cameras;
using Duskroll.Battle.View.Hud;
using Duskroll.Data;
using Duskroll.Engine.Animation;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Physics;
using Duskroll.Players;
using Duskroll.Shop;
using Duskroll.Tracking;

namespace Duskroll.Battle.View.Onboarding;

/// <summary>Building blocks of the first battle's script.</summary>
public sealed class OnboardingFlow : OnboardingScript
{
    private const float RewardTime = 3;
    private const int Steps = 5;

    /// <summary>
    /// One flag per step, so that a step finished twice is reported and animated only once.
    /// </summary>
    private readonly bool[] _finished = new bool[Steps];
    private Vector3 _lastEnemyHitPos;

    /// <summary>Called when the player starts to drive.</summary>
    public Action? MovedEvent { get; set; }

    /// <summary>Called when the sight is on the target.</summary>
    public Action? AimToEnemyEvent { get; set; }

    /// <summary>The object to aim at; null for any tank.</summary>
    public SceneObject? AimAt { get; set; }

    /// <summary>Progress marks of steps 1 to 4. Completed ones change their colour with a scaling animation.</summary>
    public IReadOnlyList<StepMark> StepMarks { get; init; } = [];

    public Color CompletedColor { get; init; } = Look.Amber;

    /// <summary>
    /// Scale over the share of the animation time: it swells to 1.3 at 40 % and returns to 1. With
    /// 0.3 s in all, the peak comes after 0.12 s.
    /// </summary>
    public Curve StepScaleAnim { get; init; } = Curve.Smooth((0, 1), (0.4f, 1.3f), (1, 1));

    public float StepScaleAnimTime { get; init; } = 0.3f;

    public NewKillCam? KillCam { get; set; }

    /// <summary>Start of the shot in the kill camera.</summary>
    public SceneObject? KillCamFrom { get; init; }

    public void SightAimState(bool shown) => SetSightAim(shown);

    public void KillFeedState(bool shown) => SetKillFeed(shown);

    public void AccoladeState(bool enabled)
    {
        if (enabled)
            GameHud?.EnableAccolade();
        else
            GameHud?.DisableAccolade();
    }

    /// <summary>Stops the orbit camera, so that the scene can move it.</summary>
    public void DisableOrbitCamera() => StopOrbit();

    /// <summary>
    /// The lambda reads MovedEvent only when the player drives, so a handler may still be set after
    /// this call.
    /// </summary>
    public void StartCheckMove() => StartRoutine(CheckMove(() => MovedEvent?.Invoke()));

    /// <summary>
    /// Waits for the sight to rest on a tank; no animation is checked, whatever the name says.
    /// </summary>
    public void StartCheckAnimEnemy() => StartRoutine(CheckAim());

    /// <summary>Remembers where the player's shot hit the enemy.</summary>
    public void EnemyHitPos(AmmoData ammo, Vector3 hitPos, Vector3 normal) => _lastEnemyHitPos = hitPos;

    /// <summary>Replays the shot without following the shell.</summary>
    public void StartKillCam(Action? onFinish = null)
    {
        // Without a camera or a starting point there is no replay, but onFinish still runs, so a
        // script waiting for it goes on.
        if (KillCam.Exists() && KillCamFrom.Exists())
            KillCam.StartKillCam(KillCamFrom.Position, _lastEnemyHitPos, showKill: false, onFinish);
        else
            onFinish?.Invoke();
    }

    public void FinishedStep0() => Finish(0);

    public void FinishedStep1() => Finish(1);

    public void FinishedStep2() => Finish(2);

    public void FinishedStep3() => Finish(3);

    public void FinishedStep4() => Finish(4);

    [Unused]
    public void ShowRewardDelay() => After(RewardTime, ShowReward);

    public void ShowReward()
    {
        // GiveReward returns true only if the interface exists, which is what permits the
        // null-forgiving operator below.
        if (GiveReward())
            GameHud!.ShowTutorialRewardWindow();
    }

    protected override void ReportStart() => Analytics.StartTutorial();

    protected override void SetUpHud(GameHud hud)
    {
        JoystickState(false);
        TurrentState(false);
        AccoladeState(false);
        KillFeedState(false);
        hud.HideMinimap();
        ScopeButtonState(false);
        hud.HideAmmoSelector();
        ShotButtonState(false);
        // Set here as well because ShotButtonState returns before touching Input when there is no
        // joystick.
        Input?.ShotDisabled = true;
    }

    private void Finish(int step)
    {
        if (_finished[step])
            return;
        _finished[step] = true;
        Analytics.TutorialStep(step);
        // Step 0 has no mark, and step n uses the mark at n - 1. If the list is too short, the
        // step is still reported: step 4 with three marks looks up index 3 and gets null.
        if (step > 0 && StepMarks.ElementAtOrDefault(step - 1) is { } mark)
            StartRoutine(AnimateStep(mark));
    }

    private IEnumerator AnimateStep(StepMark mark)
    {
        mark.Complete(CompletedColor);
        for (var elapsed = 0f; elapsed <= StepScaleAnimTime;)
        {
            // Raised before the curve is read, so the last pass reads it past its end and not just
            // short of it: frames of 0.2 s read it at 0.67 and 1.33.
            elapsed += Clock.Delta;
            mark.Scale = StepScaleAnim.At(elapsed / StepScaleAnimTime);
            yield return Wait.EndOfFrame;
        }
    }

    private IEnumerator CheckAim()
    {
        for (var isAiming = false; !isAiming;)
        {
            // AimAt is read anew in each pass, so it may change during the wait. Without an
            // interface the result is false and the wait goes on.
            isAiming = GameHud?.AimingAt() is { Layer: Layers.Tank } seen && (AimAt == null || seen.IsWithin(AimAt));
            yield return Wait.EndOfFrame;
        }
        AimToEnemyEvent?.Invoke();
    }
}
