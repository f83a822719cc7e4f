using Duskroll.Players.Records;

namespace Duskroll.LocalServer.Accounts.Parts;

/// <summary>A gift for each day of a week. The next week begins with the first visit after its end.</summary>
public sealed class CheckInCalendar(Player player) : PlayerPart(player)
{
    private const int PriceOfMissedDay = 3;
    private const int LastDay = Account.CheckInWeek.Days - 1;

    private List<Email.Annexes> DayRewards => Config.newCheckInRewards!.rewards!;

    private List<Email.Annex> FullWeekRewards => Config.newCheckInRewards!.bigRewards!.rewards!;

    public NewCheckInEvent Show() => Show(Account.CheckIn = FindWeek());

    /// <summary>Grants today's gift, once. A request that was under way at midnight counts for the day that has ended.</summary>
    public NewCheckInEvent CollectToday()
    {
        var week = FindWeek(Now - Player.MaxLatency);
        var day = week.DayAt(Now - Player.MaxLatency);
        if (day < 0 || day > LastDay || week.Collected.Contains(day))
        {
            week = FindWeek();
            day = TodayIn(week);
        }
        Account.CheckIn = week;
        return Show(week, week.Collected.Contains(day) ? null : Collect(week.Collected, day, DayRewards[0]));
    }

    /// <summary>Grants the gift of a missed day for gold, or for free with the extra card. A request that was under way when the week ended
    /// counts for that week, which it may complete.</summary>
    public NewCheckInEvent BuyMissedDay(int day)
    {
        var week = Account.CheckIn = FindWeek(Now - Player.MaxLatency);
        if (day < 0 || day >= week.DayAt(Now) || week.Collected.Contains(day))
            throw new Refusal("He hasn't missed this day");
        if (!week.HasCard)
            Player.PayGold(PriceOfMissedDay);
        week.Filled++;
        return Show(week, Collect(week.Collected, day, DayRewards[0]));
    }

    public NewCheckInEvent CollectExtra(int day)
    {
        var week = Account.CheckIn = FindWeek();
        if (!week.HasCard || day < 0 || day > TodayIn(week) || week.ExtraCollected.Contains(day))
            throw new Refusal("This gift isn't open to him");
        return Show(week, Collect(week.ExtraCollected, day, DayRewards[1]));
    }

    /// <summary>Grants the reward of a full week, once for each row.</summary>
    public void CollectFullWeek(bool isExtra)
    {
        var week = Account.CheckIn = FindWeek();
        if ((isExtra ? week.ExtraCollected : week.Collected).Count <= LastDay || (isExtra ? week.HasExtraBigReward : week.HasBigReward))
            throw new Refusal("There is nothing to be had");
        GrantFullWeek(week, isExtra);
    }

    /// <summary>Index of the current day. After a change of the time zone, the first day may begin before the player's new
    /// midnight.</summary>
    private int TodayIn(Account.CheckInWeek week) => Math.Max(0, week.DayAt(Now));

    /// <summary>The calendar, with the reward of this request.</summary>
    private NewCheckInEvent Show(Account.CheckInWeek week, Email.Annex? granted = null) => new()
    {
        enabled = true,
        startDate = week.Start,
        endDate = week.Start.AddDays(Account.CheckInWeek.Days),
        currentNumber = Math.Min(TodayIn(week), LastDay),
        rewards = [.. DayRewards[0].rewards!.Select(Player.ScaleToLeague)],
        collectedList = week.Collected,
        bigRewardCollected = week.HasBigReward,
        hasExtraRewards = week.HasCard,
        extraRewards = [.. DayRewards[1].rewards!.Select(Player.ScaleToLeague)],
        extraCollectedList = week.ExtraCollected,
        extraBigRewardCollected = week.HasExtraBigReward,
        fillCheckCost = [.. Enumerable.Repeat(PriceOfMissedDay, Account.CheckInWeek.Days)],
        fillCheckinNum = week.Filled,
        reward = granted,
        chestRewards = granted != null && Player.Opened.Count > 0 ? new() { rewards = Player.Opened } : null,
    };

    /// <summary>Unlocks the second row of gifts. A purchase that was under way when a week ended counts for that week.</summary>
    public void OpenExtraRow()
    {
        var week = Account.CheckIn = FindWeek(Now - Player.MaxLatency);
        week.HasCard = week.HasCard ? throw new Refusal("The extra card is his already") : true;
    }

    private Email.Annex Collect(List<int> collected, int day, Email.Annexes rewards)
    {
        collected.Add(day);
        var gift = Player.ScaleToLeague(rewards.rewards![day]);
        Player.Grant(gift);
        return gift;
    }

    private void GrantFullWeek(Account.CheckInWeek week, bool isExtra)
    {
        if (isExtra)
            week.HasExtraBigReward = true;
        else
            week.HasBigReward = true;
        Player.Grant(Player.ScaleToLeague(FullWeekRewards[isExtra ? 1 : 0]));
    }

    /// <summary>The running week, or the one that was running at <paramref name="until"/>; a new one after its end.</summary>
    private Account.CheckInWeek FindWeek(DateTime? until = null)
    {
        if (Account.CheckIn is { } week && (until ?? Now) < week.Start.AddDays(Account.CheckInWeek.Days))
            return week;
        EndWeek();
        return new() { Start = DateTime.SpecifyKind(Player.DayOf(Now).AddMinutes(-Account.TimeZone), DateTimeKind.Utc) };
    }

    /// <summary>Grants what was reached or paid for in a week that has ended, and not collected.</summary>
    private void EndWeek()
    {
        if (Account.CheckIn is not { } week)
            return;
        Account.CheckIn = null;
        // If a corrected clock makes the week go on, these gifts count as collected.
        if (Account.Jump?.CheckIn?.Start == week.Start)
            Account.Jump.CheckIn = week;
        var days = week.HasCard ? Enumerable.Range(0, Account.CheckInWeek.Days).Except(week.ExtraCollected).ToList() : [];
        var (isExtraLeft, isLeft) = (week.HasCard && !week.HasExtraBigReward, week.Collected.Count > LastDay && !week.HasBigReward);
        if (days.Count == 0 && !isExtraLeft && !isLeft)
            return;
        foreach (var day in days)
            Collect(week.ExtraCollected, day, DayRewards[1]);
        if (isExtraLeft)
            GrantFullWeek(week, isExtra: true);
        if (isLeft)
            GrantFullWeek(week, isExtra: false);
        Player.HasUnaskedGains = true;
        Player.HoldOpenedCrates();
        Mailer.SendNotice(Player, "events.seven-days");
    }
}
