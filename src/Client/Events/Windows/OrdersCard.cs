using System.Globalization;
using Duskroll.Career;
using Duskroll.Engine.Storage;
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Ui.Widgets;

namespace Duskroll.Events.Windows;

/// <summary>The way from the home screen to the military orders: how long they run, what today has brought, and how much waits
/// there.</summary>
[HomePart(HomeEdge.Event, 10)]
public sealed class OrdersCard : Poster, IHomePart
{
    private const string SeenKey = "MilitaryAlert";

    private MilitaryMerit? _merit;

    public OrdersCard() : base(new("events/orders"), Texts.Orders) => Clicked = Open;

    /// <summary>From the rank that it takes, for as long as the season runs.</summary>
    public bool IsThere => _merit != null && _merit.startDate <= App.ServerTime && App.ServerTime < _merit.endDate;

    public DateTime? Start => _merit?.startDate;

    private string Today => Clock.LocalNow.ToString("d", CultureInfo.InvariantCulture);

    private Preferences Kept => Host.Get<Preferences>();

    public void Refresh(LocalProfile profile)
    {
        _merit = null;
        if (profile.GetMilitaryMeritData(Activity.MilitaryMeritCategory_0) is not { } merit
            || App.ActivityData.GetMilitaryMerit(merit.category)?.config is not { } config
            || profile.Stats.Score < (App.Ranks.FirstOrDefault(rank => rank.UniqueId.ToString() == config.rankUnlocked)?.ScoreNeeded ?? 0))
            return;
        _merit = merit;
        Time.Until = merit.endDate;
        Badge.Count = MilitaryOrderWindow.CountReady(profile);
        // The first day and the last ones are told of once a day.
        var isRemarkable = App.ServerTime.Date == merit.startDate.Date
            || (merit.endDate - App.ServerTime).TotalDays <= config.convertLimitDays;
        if (Badge.Count == 0 && isRemarkable && Kept.GetText(SeenKey) != Today && !MilitaryOrderWindow.IsEmptied(profile))
            Badge.IsOn = true;
        Note = merit.dailyScore >= config.dailyLimit
            ? Texts.FullForToday
            : Texts.PointsToday.GetLocalized($"{merit.dailyScore}", $"{config.dailyLimit}");
    }

    private void Open()
    {
        Kept.Set(SeenKey, Today);
        Kept.Save();
        App.UserProfile?.Touch();
        MilitaryOrderWindow.Open();
    }
}
