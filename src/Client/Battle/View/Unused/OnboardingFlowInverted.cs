/*
 * Runs an onboarding scene around one turn of the turret. OnFrame waits until the angle passes
 * TargetAngle, then raises AngleReachedEvent and holds the turret at LockAngle by forcing the
 * input in each frame. The scene ends this with ReleaseTurretLock or PlayerTankLookForward; the
 * latter also turns the turret back to 0 and finishes with ForwardRotationFinishedEvent.
 */
using System.Collections;
using Duskroll.Battle.View.Hud;
using Duskroll.Battle.View.Onboarding;
using Duskroll.Players;
using Duskroll.Tracking;

namespace Duskroll.Battle.View.Unused;

/// <summary>Alternative onboarding script: the player has to turn the turret to the left, where it stays locked until the scene releases
/// it.</summary>
public sealed class OnboardingFlowInverted : OnboardingScript
{
    private const float TargetAngle = -45;
    private const float LockAngle = -55;
    private const float RewardTime = 2;
    private const float RestoreTime = 2;

    /// <summary>
    /// Stays true once set, so turning left again neither raises the event nor locks the turret a
    /// second time.
    /// </summary>
    private bool _angleReached;
    private bool _lockTurret;

    public Action? AngleReachedEvent { get; set; }

    public Action? RestoreCameraEvent { get; set; }

    public Action? ForwardRotationFinishedEvent { get; set; }

    protected override bool TakesLoadedMap => false;

    public override void ExitDelay()
    {
        App.UserProfile?.TutorialDone = true;
        base.ExitDelay();
    }

    public override void ShowHud() => GameHud?.EnableOwnCanvas(true);

    public override void HideHud() => GameHud?.EnableOwnCanvas(false);

    public override void JoystickState(bool enabled) => Joystick?.Active = enabled;

    public void FinishedStep1() => Analytics.TutorialStep(1);

    public void FinishedStep2() => Analytics.TutorialStep(2);

    public void FinishedStep3() => Analytics.TutorialStep(3);

    public void PlayerTankLookForward()
    {
        // Has to come before the routine, or OnFrame would go on forcing LockAngle against its
        // turn.
        ReleaseTurretLock();
        StartRoutine(LookForward());
    }

    public void PlayerTankLookForwardNow() => Input?.ForceInput(0, false);

    public void ReleaseTurretLock() => _lockTurret = false;

    public void RestoreCameraDelay() => After(RestoreTime, () => RestoreCameraEvent?.Invoke());

    public void ShowRewardDelay() => After(RewardTime, ShowReward);

    public void ShowReward()
    {
        // GameHud is used unchecked below, so a true result has to imply that there is a HUD.
        if (!GiveReward())
            return;
        GameHud!.Hide();
        GameHud.ShowTutorialRewardWindow();
    }

    protected override void ReportStart() => Analytics.StartTutorial();

    protected override void SetUpHud(GameHud hud)
    {
        JoystickState(false);
        TurrentState(false);
        hud.HideMinimap();
        ScopeButtonState(false);
        hud.HideAmmoSelector();
        ShotButtonState(false);
        Input?.ShotDisabled = true;
    }

    protected override void OnFrame()
    {
        // Left is negative: -44 does nothing, -46 triggers. A missing Input doesn't match.
        if (!_angleReached && Input is { TurretRotation: < TargetAngle })
        {
            // Both are set before the event, so a handler that calls ReleaseTurretLock takes
            // effect at once and the check below no longer forces the angle.
            _angleReached = _lockTurret = true;
            AngleReachedEvent?.Invoke();
        }
        if (_lockTurret && _angleReached)
            Input?.ForceInput(LockAngle, false);
    }

    private IEnumerator LookForward()
    {
        // Read once as the fixed start of the turn. Without Input the routine still runs its
        // second and raises the event, so the scene isn't left waiting.
        var from = Input?.TurretRotation ?? 0;
        for (var part = 0f; part < 1;)
        {
            // Adds up to 1 after one second of clock time; from -55, half a second gives -27.5.
            part += Clock.Delta;
            Input?.ForceInput(Maths.LerpAngle(from, 0, part), false);
            yield return Wait.EndOfFrame;
        }
        ForwardRotationFinishedEvent?.Invoke();
    }
}
