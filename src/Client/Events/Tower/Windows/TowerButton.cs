using Duskroll.Engine.Models;
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Ui;

namespace Duskroll.Events.Tower.Windows;

/// <summary>Opens the fortune tower. Shows whether today's free climb is available.</summary>
[HomePart(HomeEdge.EventStrip, 40)]
public sealed class TowerButton() : HomeButton("tower", Texts.FortuneTower)
{
    private const int SmallFloors = 6;

    /// <summary>The button's ribbon "New". A climb removes it as well as a press on the button, since the window also opens by
    /// itself.</summary>
    internal static NewMark New { get; } = new("MineClean");

    public override bool IsThere => MineCleanWindow.IsThere && FortuneTowerManager.CanEnterTower;

    /// <summary>True when today's free climb is available and hasn't been started.</summary>
    internal static bool IsFreeToday(LocalProfile profile) =>
        MineCleanWindow.IsThere && FortuneTowerManager.CanEnterTower && profile.FortuneTowerData is { isFree: true, isInTower: false };

    protected override float Discount =>
        App.ActivityData.IsFortuneTowerSaleActivity ? 1 - App.ActivityData.fortuneTowerSaleActivity!.discount : 0;

    protected override void Open(ScreenManager menus)
    {
        New.MarkSeen();
        MineCleanWindow.Open();
    }

    protected override SceneObject? MakeModel(ModelKit kit) => kit.MakeTower([.. Enumerable.Repeat(new Color(0xFFD9A8), SmallFloors)]);

    protected override void Refresh(LocalProfile profile)
    {
        Time.Until = App.ActivityData.IsFortuneTowerSaleActivity
            ? Activity.StringToUTCDate(App.ActivityData.fortuneTowerSaleActivity!.endDate)
            : null;
        var state = profile.FortuneTowerData;
        (Alert.IsOn, IsNewPlace) = (IsFreeToday(profile), New.IsOn);
        if (state is { isInTower: true })
            SetNote(Texts.OnFloor.GetLocalized($"{state.level}"));
        else if (state is { isFree: true })
            SetNote(Texts.FreeToday, isFree: true);
        else
            SetNote(Texts.FromGold.GetLocalized($"{App.ActivityData.FortuneTowerEntryFee}"));
    }
}
