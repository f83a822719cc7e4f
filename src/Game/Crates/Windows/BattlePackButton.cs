/*
 * Shows a home button for the battle pack once its manager has loaded, and copies the pack's fill
 * level, alert and crate picture onto it at each Refresh.
 */
using Duskroll.Tracking;
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Crates.Windows;

/// The way to the battle pack, with how full it is.
[HomePart(HomeEdge.Right, 35)]
public sealed class BattlePackButton : HomeButton
{
    private readonly Meter _fill = new() { Anchor = Engine.Interface.Anchor.BottomEdge, Margins = new(14, 0, 14, 4), Height = 6 };

    public BattlePackButton() : base("offers", Texts.BattlePack) => Object.AddChild(_fill.Object);

    public override bool IsThere => BattlePackManager.Instance?.HasLoaded == true;

    protected override void Open(ScreenManager menus)
    {
        Analytics.BattlePackButtonClicked();
        BattlePackWindow.Open();
    }

    protected override void Refresh(LocalProfile profile)
    {
        if (BattlePackManager.Instance?.CurrentPack is not { } pack)
            return;
        (_fill.Value, Alert.IsOn) = (pack.FillPercentage, pack.IsFull);
        // The current icon stays when the pack has no metadata, no crate among its prizes or no
        // thumbnail.
        Icon = pack.Metadata?.Prizes.FindCrate(App.Chests)?.Thumbnail ?? Icon;
    }
}
