/*
 * Home screen button that mirrors the current battle pack. Refresh compares the pack's fill with
 * the one it saw last, picks a sound from the difference, then updates the bar, alert, shimmer,
 * countdown and icon.
 */
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Tracking;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Crates.Windows;

/// <summary>Opens the battle pack. Shows how full it is.</summary>
[HomePart(HomeEdge.Right, 35)]
public sealed class BattlePackButton : HomeButton
{
    private readonly Shimmer _shimmer = new() { Active = false };
    /// <summary>
    /// Fill at the last Refresh; null until a pack has been seen. Comparing with null gives false,
    /// so the first Refresh is silent.
    /// </summary>
    private float? _known;

    public BattlePackButton() : base("offers", Texts.BattlePack) => Object.AddChild(_shimmer.Object);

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
        // The result of the last battle arrives after the home screen has opened; the bar animates to it.
        if (pack.FillPercentage > _known && pack.IsFull)
            App.GarageAudio?.PlayBattlePackFullSound();
        else if (pack.FillPercentage > _known)
            App.GarageAudio?.PlayBattlePackFillingSound();
        else if (pack.FillPercentage < _known)
            App.GarageAudio?.PlayBattlePackRetreatingSound();
        // Stored after the comparisons, which need the old value.
        _known = pack.FillPercentage;
        (Fill.Value, Alert.IsOn, _shimmer.Active, Time.Until) = (pack.FillPercentage, pack.IsFull, pack.IsFull, pack.Expiry);
        // Without metadata or a crate, the icon stays as it is.
        Icon = pack.Metadata?.Prizes.FindCrate(App.Chests)?.Thumbnail ?? Icon;
    }
}
