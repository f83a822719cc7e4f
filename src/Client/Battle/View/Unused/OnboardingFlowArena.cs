/*
 * Drives a timed onboarding battle. The scene calls the public methods as the player progresses,
 * and the script passes the results on to the HUD, the analytics and the two callback properties.
 * StartGameTime loads the clock and OnFrame counts it down, until ShowRewardDelay stops it as a
 * success or its end invokes TimeUpEvent. ShowReward reports a timeout unless ShowRewardDelay ran
 * before it.
 */
using Duskroll.Battle.Net;
using Duskroll.Battle.View.Hud;
using Duskroll.Battle.View.Onboarding;
using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Tracking;

namespace Duskroll.Battle.View.Unused;

/// <summary>Script of a timed lesson: the scene reports completed steps, and the clock limits them.</summary>
public sealed class OnboardingFlowArena : OnboardingScript
{
    private const float RewardTime = 3;

    /// <summary>
    /// Indexed by step number, so a further step needs a longer array or Finish throws.
    /// </summary>
    private readonly bool[] _finished = new bool[2];
    private int _teamScore;
    private bool _objectiveCompleted;
    private float _floatTime;
    private bool _countTime;

    public Action? MovedEvent { get; set; }

    public Action? TimeUpEvent { get; set; }

    public override void ExitDelay()
    {
        App.UserProfile?.BattleTutorialDone = true;
        base.ExitDelay();
    }

    public void SightAimState(bool shown) => SetSightAim(shown);

    public void KillFeedState(bool shown) => SetKillFeed(shown);

    public void MinimapState(bool shown)
    {
        if (shown)
            GameHud?.ShowMinimap();
        else
            GameHud?.HideMinimap();
    }

    public void ScopeState(bool shown) => ScopeButtonState(shown);

    public void DisableOrbitCamera() => StopOrbit();

    public void StartCheckMove() => StartRoutine(CheckMove(() =>
    {
        App.UserProfile?.BattleTutorialDone = true;
        MovedEvent?.Invoke();
    }));

    public void FinishedStep0() => Finish(0);

    public void FinishedStep1() => Finish(1);

    public void StartGameTime()
    {
        // Without game rules the clock starts at 0: one frame still shows 0, and the next one
        // raises TimeUpEvent.
        _floatTime = App.NetworkManager.GameRules?.TimeSeconds ?? 0;
        _countTime = true;
        GameHud?.ShowGameTimeOnly();
    }

    public void IncrementScore() => GameHud?.UpdateTeamsScore(++_teamScore, 0);

    public void ShowRewardDelay()
    {
        (_countTime, _objectiveCompleted) = (false, true);
        // The clock is already stopped here, so the time can't run out during these three seconds.
        After(RewardTime, ShowReward);
    }

    /// <summary>Shows the reward, also when the time ran out without the objective.</summary>
    public void ShowReward()
    {
        _countTime = false;
        // Without a HUD the end of the lesson isn't reported either.
        if (!GameHud.Exists())
            return;
        Analytics.FinishBattleTutorial(timeout: !_objectiveCompleted);
        GameHud.ShowBattleTutorialWindow();
    }

    protected override void ReportStart() => Analytics.StartBattleTutorial();

    protected override void SetUpHud(GameHud hud)
    {
        KillFeedState(false);
        MinimapState(false);
        ScopeState(false);
    }

    protected override void OnFrame()
    {
        if (!_countTime || !GameHud.Exists())
            return;
        if (_floatTime < 0)
        {
            // Cleared before the event, so that it is raised once for each StartGameTime.
            _countTime = false;
            TimeUpEvent?.Invoke();
            return;
        }
        // Rounds down, so 59.9 seconds show as 59.
        GameHud.UpdateGameTime((int)MathF.Floor(MathF.Max(0, _floatTime)));
        _floatTime -= Clock.Delta;
    }

    private void Finish(int step)
    {
        // The scene may report a step repeatedly; only the first report reaches the analytics.
        if (_finished[step])
            return;
        _finished[step] = true;
        Analytics.TutorialBattleStep(step);
    }
}
