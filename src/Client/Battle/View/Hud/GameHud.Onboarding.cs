namespace Duskroll.Battle.View.Hud;

// What the scripted battles ask for.
public sealed partial class GameHud
{
    /// <summary>The end of the first battle, and that of the lesson against the clock.</summary>
    public TutorialRewardWindow? TutorialReward { get; set; }

    [Unused]
    public TutorialRewardWindow? BattleTutorial { get; set; }

    public void ShowTutorialRewardWindow() => Show(TutorialReward);

    [Unused]
    public void ShowBattleTutorialWindow() => Show(BattleTutorial);

    [Unused]
    public void ShowMinimap() => _minimap.Active = true;

    public void HideMinimap() => _minimap.Active = false;

    /// <summary>Leaves the sight, the bars over the tanks, and what steers.</summary>
    public void HideMatchPanels() => _hudPanel.Active = false;

    [Unused]
    public void EnableOwnCanvas(bool enabled) => _canvas.Enabled = enabled;

    private void Show(TutorialRewardWindow? window)
    {
        window?.Show();
        _battleAudio.PlayPopUpOpen();
    }
}
