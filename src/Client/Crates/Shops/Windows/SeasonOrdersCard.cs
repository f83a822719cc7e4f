/*
 * Puts one season's merit progress on a home screen banner. IsThere and Refresh look up the
 * player's record and the activity entry under the same Season id; Refresh also needs that entry's
 * config, and leaves the banner unchanged when something is missing. A click marks the orders as
 * seen before their window opens.
 */
using Duskroll.Events;
using Duskroll.Events.Windows;
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Ui.Widgets;

namespace Duskroll.Crates.Shops.Windows;

/// <summary>Home screen banner for the season's orders, which reward its coins.</summary>
[HomePart(HomeEdge.Event, 11)]
public sealed class SeasonOrdersCard : Poster, IHomePart
{
    private const int Season = Activity.MilitaryMeritCategory_1;

    public SeasonOrdersCard() : base(new("events/season-orders"), Texts.Orders) => Clicked = Open;

    public bool IsThere => App.UserProfile?.GetMilitaryMeritData(Season) != null && App.ActivityData.GetMilitaryMerit(Season) != null;

    public void Refresh(LocalProfile profile)
    {
        if (profile.GetMilitaryMeritData(Season) is not { } merit || App.ActivityData.GetMilitaryMerit(Season)?.config is not { } config)
            return;
        Time.Until = merit.endDate;
        OrdersCard.ShowNews(Badge, profile, merit, config);
        // The balance comes from IntegralShopManager, not from the merit record, so that manager
        // has to exist once both season records do.
        Note = Texts.Coins.GetLocalized($"{IntegralShopManager.Instance!.CurrentAmount}");
    }

    private static void Open()
    {
        OrdersCard.MarkSeen();
        MilitaryOrderWindow.ShowIntegralMilitaryView();
    }
}
