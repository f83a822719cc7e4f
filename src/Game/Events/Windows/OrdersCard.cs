using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Ui.Widgets;

namespace Duskroll.Events.Windows;

/// The way from the home screen to the military orders: how long they run, what today has brought, and how much waits there.
[HomePart(HomeEdge.Event, 10)]
public sealed class OrdersCard : Poster, IHomePart
{
    public OrdersCard() : base(new("events/orders"), Texts.Orders) => Clicked = MilitaryOrderWindow.Open;

    public bool IsThere => App.UserProfile?.GetMilitaryMeritData(Activity.MilitaryMeritCategory_0) != null;

    public void Refresh(LocalProfile profile)
    {
        if (profile.GetMilitaryMeritData(Activity.MilitaryMeritCategory_0) is not { } merit || App.ActivityData.GetMilitaryMerit(merit.category)?.config is not { } config)
            return;
        Time.Until = merit.endDate;
        Badge.Count = MilitaryOrderWindow.CountReady(profile);
        Note = merit.dailyScore >= config.dailyLimit ? Texts.FullForToday : Texts.PointsToday.GetLocalized($"{merit.dailyScore}", $"{config.dailyLimit}");
    }
}
