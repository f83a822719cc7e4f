using Duskroll.Career;
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Ui.Widgets;

namespace Duskroll.Events.Windows;

/// <summary>Home screen banner for the military orders: time left, today's points and rewards to collect.</summary>
[HomePart(HomeEdge.Event, 10)]
public sealed class OrdersCard : Poster, IHomePart
{
    private MilitaryMerit? _merit;

    public OrdersCard() : base(new("events/orders"), Texts.Orders) => Clicked = Open;

    /// <summary>True from the required rank on, while the season runs.</summary>
    public bool IsThere => _merit != null && _merit.startDate <= App.ServerTime && App.ServerTime < _merit.endDate;

    public DateTime? Start => _merit?.startDate;

    /// <summary>Shared by both orders.</summary>
    private static DayMark Seen => new("MilitaryAlert");

    public void Refresh(LocalProfile profile)
    {
        _merit = null;
        if (profile.GetMilitaryMeritData(Activity.MilitaryMeritCategory_0) is not { } merit
            || App.ActivityData.GetMilitaryMerit(merit.category)?.config is not { } config
            || profile.Stats.Score < (App.Ranks.FirstOrDefault(rank => rank.UniqueId.ToString() == config.rankUnlocked)?.ScoreNeeded ?? 0))
            return;
        _merit = merit;
        Time.Until = merit.endDate;
        ShowNews(Badge, profile, merit, config);
        Note = merit.dailyScore >= config.dailyLimit
            ? Texts.FullForToday
            : Texts.PointsToday.GetLocalized($"{merit.dailyScore}", $"{config.dailyLimit}");
    }

    /// <summary>Shows the number of rewards to collect. Without any, a badge on the season's first and last days until the player has
    /// looked.</summary>
    internal static void ShowNews(AlertBadge badge, LocalProfile profile, MilitaryMerit merit, Metagame.MilitaryMeritConfig config)
    {
        badge.Count = MilitaryOrderWindow.CountReady(profile, merit.category);
        var isRemarkable = App.ServerTime.Date == merit.startDate.Date
            || (merit.endDate - App.ServerTime).TotalDays <= config.convertLimitDays;
        if (badge.Count == 0 && isRemarkable && Seen.IsDue && !MilitaryOrderWindow.IsEmptied(profile, merit.category))
            badge.IsOn = true;
    }

    internal static void MarkSeen()
    {
        Seen.MarkDone();
        App.UserProfile?.Touch();
    }

    private static void Open()
    {
        MarkSeen();
        MilitaryOrderWindow.Open();
    }
}
