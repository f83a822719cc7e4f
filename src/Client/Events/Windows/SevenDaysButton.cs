/*
 * Home screen button for the weekly check-in, offered from the second battle on while the check-in
 * is valid; Refresh copies the calendar's end, alert and progress onto it.
 */
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Ui;

namespace Duskroll.Events.Windows;

/// <summary>Opens the weekly check-in. Shows whether there is something to collect.</summary>
[HomePart(HomeEdge.EventStrip, 10)]
public sealed class SevenDaysButton() : HomeButton("seven-days", Texts.SevenDays)
{
    public override bool IsThere => App.UserProfile is { Stats.Battles: > 1 } && CheckInRewardsManager.IsNewCheckInValid;

    protected override void Open(ScreenManager menus) => SevenDayCheckIn.Open();

    protected override void Refresh(LocalProfile profile)
    {
        // Without a calendar or its collected list, the button keeps its previous time, alert and
        // note.
        if (profile.CheckIn is not { collectedList: { } collected } calendar)
            return;
        Time.Until = calendar.endDate;
        Alert.IsOn = SevenDayCheckIn.IsAwardBadgetShow(calendar);
        if (collected.Contains(calendar.currentNumber))
            SetNote(Texts.DayOf.GetLocalized($"{calendar.currentNumber + 1}", $"{SevenDayCheckIn.Days}"));
        else
            SetNote(Texts.TakeTodaysGift, isFree: true);
    }
}
