/*
 * Shows the contents of a bundle without touching the profile. Both Open methods take a window
 * from the screen manager, fill its reward cells and only then append it; without a screen manager
 * they do nothing. A click on the window closes the descriptions of all cells.
 */
using Duskroll.Engine.Input;
using Duskroll.Players.Records;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Crates.Windows;

/// <summary>Preview of a bundle; grants nothing.</summary>
public sealed class RewardShowWindow : Window, IPointerClick
{
    private readonly AnnexRewardsController _rewards = new();

    public static void Open(Email.Annex rewards)
    {
        if (App.ScreenManager is not { } manager)
            return;
        var window = manager.Take<RewardShowWindow>();
        window.SetUp(rewards, isWithDescription: true);
        manager.AppendWindow(window);
    }

    /// <summary>Shows some items of a bundle.</summary>
    public static void Open(IEnumerable<BundleItem> items)
    {
        if (App.ScreenManager is not { } manager)
            return;
        var window = manager.Take<RewardShowWindow>();
        window._rewards.Clear();
        foreach (var item in items)
            window._rewards.Add(item);
        manager.AppendWindow(window);
    }

    public void SetUp(Email.Annex rewards, bool isWithDescription)
    {
        // Cells are added to those already there, so the controller has to be cleared first, or an
        // earlier bundle would show up again.
        _rewards.Clear();
        _rewards.CreatItem(rewards, isWithDescription: isWithDescription);
    }

    /// <summary>A press beside the rewards hides the open description.</summary>
    public void OnPointerClick(PointerEvent pointer) => HideAllDescription();

    public void HideAllDescription()
    {
        foreach (var cell in _rewards.Rows)
            cell.HideDescription();
    }

    protected override void Build() => Children = [new WindowFrame(this, Texts.Inside, _rewards) { Width = 1080 }];
}
