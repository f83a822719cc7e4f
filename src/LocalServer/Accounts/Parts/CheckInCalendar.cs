using Duskroll.Players.Records;

namespace Duskroll.LocalServer.Accounts.Parts;

/// <summary>A gift a day, for a week. The next week begins when he comes after the end of one.</summary>
public sealed class CheckInCalendar(Player player) : PlayerPart(player)
{
    private const int PriceOfMissedDay = 3;
    private const int LastDay = Account.CheckInWeek.Days - 1;

    private List<Email.Annexes> DayRewards => Told.newCheckInRewards!.rewards!;

    private List<Email.Annex> FullWeekRewards => Told.newCheckInRewards!.bigRewards!.rewards!;

    public NewCheckInEvent Show() => Show(Account.CheckIn = FindWeek());

    /// <summary>Today's gift, once. A press just before midnight is for the day that ended while it was under way.</summary>
    public NewCheckInEvent TakeToday()
    {
        var week = FindWeek(Now - Player.LongestDelay);
        var day = week.DayAt(Now - Player.LongestDelay);
        if (day < 0 || day > LastDay || week.Collected.Contains(day))
        {
            week = FindWeek();
            day = TodayIn(week);
        }
        Account.CheckIn = week;
        return Show(week, week.Collected.Contains(day) ? null : Take(week.Collected, day, DayRewards[0]));
    }

    /// <summary>A day that he missed, for gold. The extra card has paid for it.</summary>
    public NewCheckInEvent Fill(int day)
    {
        var week = Account.CheckIn = FindWeek();
        if (day < 0 || day >= week.DayAt(Now) || week.Collected.Contains(day))
            throw new Refusal("He hasn't missed this day");
        if (!week.HasCard)
            Player.PayGold(PriceOfMissedDay);
        week.Filled++;
        return Show(week, Take(week.Collected, day, DayRewards[0]));
    }

    public NewCheckInEvent TakeExtra(int day)
    {
        var week = Account.CheckIn = FindWeek();
        if (!week.HasCard || day < 0 || day > TodayIn(week) || week.ExtraCollected.Contains(day))
            throw new Refusal("This gift isn't open to him");
        return Show(week, Take(week.ExtraCollected, day, DayRewards[1]));
    }

    /// <summary>What a full week brings, once for each row.</summary>
    public void TakeFullWeek(bool isExtra)
    {
        var week = Account.CheckIn = FindWeek();
        if ((isExtra ? week.ExtraCollected : week.Collected).Count <= LastDay || (isExtra ? week.HasExtraBigReward : week.HasBigReward))
            throw new Refusal("There is nothing to be had");
        GrantFullWeek(week, isExtra);
    }

    /// <summary>A journey may make the first day longer: it has begun then, though his new midnight is still to come.</summary>
    private int TodayIn(Account.CheckInWeek week) => Math.Max(0, week.DayAt(Now));

    /// <summary>The calendar, and in it what was granted just now.</summary>
    private NewCheckInEvent Show(Account.CheckInWeek week, Email.Annex? granted = null) => new()
    {
        enabled = true,
        startDate = week.Start,
        endDate = week.Start.AddDays(Account.CheckInWeek.Days),
        currentNumber = Math.Min(TodayIn(week), LastDay),
        rewards = [.. DayRewards[0].rewards!.Select(Player.InHisLeague)],
        collectedList = week.Collected,
        bigRewardCollected = week.HasBigReward,
        hasExtraRewards = week.HasCard,
        extraRewards = [.. DayRewards[1].rewards!.Select(Player.InHisLeague)],
        extraCollectedList = week.ExtraCollected,
        extraBigRewardCollected = week.HasExtraBigReward,
        fillCheckCost = [.. Enumerable.Repeat(PriceOfMissedDay, Account.CheckInWeek.Days)],
        fillCheckinNum = week.Filled,
        reward = granted,
        chestRewards = granted != null && Player.Opened.Count > 0 ? new() { rewards = Player.Opened } : null,
    };

    public void OpenExtraRow()
    {
        var week = Account.CheckIn = FindWeek();
        week.HasCard = week.HasCard ? throw new Refusal("The extra card is his already") : true;
    }

    private Email.Annex Take(List<int> collected, int day, Email.Annexes rewards)
    {
        collected.Add(day);
        var gift = Player.InHisLeague(rewards.rewards![day]);
        Player.Grant(gift);
        return gift;
    }

    private void GrantFullWeek(Account.CheckInWeek week, bool isExtra)
    {
        if (isExtra)
            week.HasExtraBigReward = true;
        else
            week.HasBigReward = true;
        Player.Grant(Player.InHisLeague(FullWeekRewards[isExtra ? 1 : 0]));
    }

    /// <summary>The week that runs now, or ran until a moment ago.</summary>
    private Account.CheckInWeek FindWeek(DateTime? until = null)
    {
        if (Account.CheckIn is { } week && (until ?? Now) < week.Start.AddDays(Account.CheckInWeek.Days))
            return week;
        EndWeek();
        return new() { Start = DateTime.SpecifyKind(Player.DayOf(Now).AddMinutes(-Account.TimeZone), DateTimeKind.Utc) };
    }

    /// <summary>He doesn't lose what he has reached, or paid for, and never collected.</summary>
    private void EndWeek()
    {
        if (Account.CheckIn is not { } week)
            return;
        Account.CheckIn = null;
        // What he gets now he has had, should the week go on.
        if (Account.Jump?.CheckIn?.Start == week.Start)
            Account.Jump.CheckIn = week;
        var days = week.HasCard ? Enumerable.Range(0, Account.CheckInWeek.Days).Except(week.ExtraCollected).ToList() : [];
        var (isExtraLeft, isLeft) = (week.HasCard && !week.HasExtraBigReward, week.Collected.Count > LastDay && !week.HasBigReward);
        if (days.Count == 0 && !isExtraLeft && !isLeft)
            return;
        foreach (var day in days)
            Take(week.ExtraCollected, day, DayRewards[1]);
        if (isExtraLeft)
            GrantFullWeek(week, isExtra: true);
        if (isLeft)
            GrantFullWeek(week, isExtra: false);
        Player.HasUnaskedGains = true;
        Player.KeepForLater();
        Post.TellOfGains(Player, "events.seven-days");
    }
}
