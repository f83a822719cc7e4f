/*
 * Puts the Christmas calendar on the event strip, with its remaining time, current day and number
 * of rewards to collect.
 */
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Ui;

namespace Duskroll.Events.Windows;

/// <summary>Opens the Christmas calendar. Shows its uncollected rewards.</summary>
[HomePart(HomeEdge.EventStrip, 30)]
public sealed class ChristmasButton() : HomeButton("christmas", Texts.Christmas)
{
    /// <summary>
    /// Appears from the sixth battle on, while the event is valid.
    /// </summary>
    public override bool IsThere => App.UserProfile is { Stats.Battles: > 5 } && XmasEventManager.IsValid;

    protected override void Open(ScreenManager menus) => XmasEventWindow.Open();

    protected override void Refresh(LocalProfile profile)
    {
        if (profile.Christmas is not { rewards: { } rewards } calendar)
            return;
        Time.Until = XmasEventWindow.EndOf(calendar);
        // The calendar's own reward counts as one, added to those that CountReady finds.
        Alert.Count = (calendar.reward == null ? 0 : 1) + XmasEventWindow.CountReady(calendar);
        // The index starts at 0, so index 4 is shown as day 5.
        SetNote(Texts.DayOf.GetLocalized($"{calendar.dayIndex + 1}", $"{rewards.Count}"), isFree: Alert.Count > 0);
    }
}
