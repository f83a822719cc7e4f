using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Tracking;
using Duskroll.Ui;

namespace Duskroll.Crates.Windows;

/// <summary>The way to the battle pack, with how full it is.</summary>
[HomePart(HomeEdge.Right, 35)]
public sealed class BattlePackButton() : HomeButton("offers", Texts.BattlePack)
{
    private float? _known;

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
        // What a battle added is known a moment after the player has come home, and runs into it.
        if (pack.FillPercentage > _known && pack.IsFull)
            App.GarageAudio?.PlayBattlePackFullSound();
        else if (pack.FillPercentage > _known)
            App.GarageAudio?.PlayBattlePackFillingSound();
        _known = pack.FillPercentage;
        (Fill.Value, Alert.IsOn) = (pack.FillPercentage, pack.IsFull);
        Icon = pack.Metadata?.Prizes.FindCrate(App.Chests)?.Thumbnail ?? Icon;
    }
}
