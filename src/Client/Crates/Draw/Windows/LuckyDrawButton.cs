/*
 * Home screen entry to the lucky draw, which needs both a few battles and configured prizes.
 * Refresh takes the countdown, the alert number and the note on payment from the profile and the
 * current sale. IsFreeToday applies the same conditions to the free draw for callers elsewhere.
 */
using Duskroll.Engine.Models;
using Duskroll.Events;
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Ui;

namespace Duskroll.Crates.Draw.Windows;

/// <summary>Opens the lucky draw. Shows how the next draw is paid.</summary>
[HomePart(HomeEdge.EventStrip, 20)]
public sealed class LuckyDrawButton() : HomeButton("draw", Texts.LuckyDraw)
{
    /// <summary>
    /// Battles needed before the button appears and before the free draw is announced.
    /// </summary>
    private const int FirstBattles = 5;

    /// <summary>The button's ribbon "New". A draw removes it as well as a press on the button, since the window also opens by
    /// itself.</summary>
    internal static NewMark New { get; } = new("LuckDraw");

    public override bool IsThere => App.UserProfile is { Stats.Battles: >= FirstBattles } && LuckyDrawPopUp.IsThere;

    /// <summary>True when today's free draw is available.</summary>
    internal static bool IsFreeToday(LocalProfile profile) =>
        profile is { Stats.Battles: >= FirstBattles, luckDrawStates.free: true } && LuckyDrawPopUp.IsThere;

    /// <summary>
    /// The activity stores the part of the price still paid: 0.75 gives a discount of 0.25.
    /// </summary>
    protected override float Discount => App.ActivityData.IsLuckdrawSaleActivity ? 1 - App.ActivityData.luckdrawSaleActivity!.discount : 0;

    protected override void Open(ScreenManager menus)
    {
        New.MarkSeen();
        LuckyDrawPopUp.Open();
    }

    protected override SceneObject? MakeModel(ModelKit kit)
    {
        var wheel = kit.MakeDriveWheel();
        wheel.LocalAngles = new(0, 50, 0);
        return wheel;
    }

    protected override void Refresh(LocalProfile profile)
    {
        // The sale, gift and price data below are only worth reading while there are prizes.
        if (!LuckyDrawPopUp.IsThere)
            return;
        var states = profile.luckDrawStates;
        // During a sale the countdown runs to its end, otherwise to the reset of the draws.
        Time.Until = App.ActivityData.IsLuckdrawSaleActivity
            ? Activity.StringToUTCDate(App.ActivityData.luckdrawSaleActivity!.endDate)
            : states.resetTime;
        // Counts the gifts that are reached but not yet received. With targets 10, 20 and 50, 25
        // draws and the first one received, that is 1; a free draw raises the alert to 2.
        var gifts = LuckyDrawItem.FindGifts()
            .Count(gift => LuckyDrawItem.TargetOf(gift) <= states.count && !states.receivedRewards.Contains(gift.target!));
        (Alert.Count, IsNewPlace) = (gifts + (states.free ? 1 : 0), New.IsOn);
        if (states.free)
            SetNote(Texts.FreeToday, isFree: true);
        else if (profile.luckyTicket > 0)
            SetNote(Texts.Tickets.GetLocalized($"{profile.luckyTicket}"));
        else
            SetNote(Texts.FromGold.GetLocalized($"{App.ActivityData.LuckDrawOnceHardCurrency}"));
    }
}
