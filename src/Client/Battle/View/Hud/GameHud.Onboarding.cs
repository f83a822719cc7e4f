namespace Duskroll.Battle.View.Hud;

// Used by the onboarding battles.
public sealed partial class GameHud
{
    /// <summary>Final windows of the first battle and of the timed lesson.</summary>
    public TutorialRewardWindow? TutorialReward { get; set; }

    [Unused]
    public TutorialRewardWindow? BattleTutorial { get; set; }

    public void ShowTutorialRewardWindow() => Show(TutorialReward);

    [Unused]
    public void ShowBattleTutorialWindow() => Show(BattleTutorial);

    [Unused]
    public void ShowMinimap() => _minimap.Active = true;

    public void HideMinimap() => _minimap.Active = false;

    /// <summary>Hides everything but the sight, the energy bars and the controls.</summary>
    public void HideMatchPanels() => _hudPanel.Active = false;

    [Unused]
    public void EnableOwnCanvas(bool enabled) => _canvas.Enabled = enabled;

    private void Show(TutorialRewardWindow? window)
    {
        window?.Show();
        _battleAudio.PlayPopUpOpen();
    }
}
