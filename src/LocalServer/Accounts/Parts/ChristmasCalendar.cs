using Duskroll.Core.Clocks;
using Duskroll.Crates;
using Duskroll.Players.Records;

namespace Duskroll.LocalServer.Accounts.Parts;

/// <summary>A gift for each day of Christmas with a visit, and crates for frequent ones.</summary>
public sealed class ChristmasCalendar(Player player) : PlayerPart(player)
{
    /// <summary>The calendar. The first visit of a day brings a gift, which only this response contains; crates are shown until they are
    /// opened.</summary>
    public XmasEvent Show()
    {
        if (!Activities.IsChristmasActivity)
            return new() { rewards = [], bigRewards = [], collectedRewards = [] };
        var (plan, start) = (Server.Christmas, Activities.christmasActivity!.startDate);
        var visits = VisitsOf(start);
        var begin = ServerDate.Parse(start)!.Value;
        var day = (int)(Now - begin).TotalDays;
        var giftDay = FindGift(visits, Math.Min(day, plan.rewards!.Count - 1));
        var gift = giftDay is { } found ? ScaleToLeague(plan.rewards[found]) : null;
        if (gift != null)
        {
            visits.Collected.Add($"{giftDay}");
            Grant(visits, gift);
        }
        return new()
        {
            enabled = true,
            startDate = begin,
            dayIndex = day,
            collectedRewards = visits.Collected,
            rewards = [.. plan.rewards.Select(ScaleToLeague)],
            bigRewards = plan.bigRewards,
            reward = gift ?? visits.Waiting,
            rewardDay = giftDay,
        };
    }

    /// <summary>Finds the calendar day whose gift this visit grants, or null. The calendar changes days for all players at once, which may
    /// be in the middle of a player's evening. So he gets one gift on each day in his own time zone, if necessary that of a missed
    /// day.</summary>
    private int? FindGift(Account.ChristmasVisits visits, int day)
    {
        if (Player.DayOf(visits.Last) < Player.DayOf(Now))
            (visits.Last, visits.Days) = (Now, visits.Days + 1);
        var open = Enumerable.Range(0, day + 1).Where(each => !visits.Collected.Contains($"{each}")).ToList();
        return open.Count > 0 && (open[^1] == day || CountDays(visits) < visits.Days) ? open[^1] : null;
    }

    private static int CountDays(Account.ChristmasVisits? visits) =>
        visits?.Collected.Count(static key => !key.StartsWith("big_", StringComparison.Ordinal)) ?? 0;

    /// <summary>Grants the first open reward for frequent visits. It can still be claimed after the event.</summary>
    public XmasEventBigReward CollectBigReward()
    {
        var (key, reward) = OpenBigRewards.FirstOrDefault();
        if (key == null || !(Player.Promises.TryRemove(Promises.Christmas, key) || Activities.IsChristmasActivity))
            throw new Refusal("He has to come more often");
        Account.Christmas!.Collected.Add(key);
        Grant(Account.Christmas, reward);
        return new() { reward = reward, key = key };
    }

    /// <summary>Rewards for frequent visits that the player has earned and not collected.</summary>
    private IEnumerable<(string Key, XmasEventReward Reward)> OpenBigRewards
    {
        get
        {
            var (collected, days) = (Account.Christmas?.Collected ?? [], CountDays(Account.Christmas));
            return Server.Christmas.bigRewards!.Select((reward, at) => (Key: $"big_{at}", Reward: reward))
                .Where(big => days >= big.Reward.nCheckins && !collected.Contains(big.Key))
                .Select(big => (big.Key, ScaleToLeague(big.Reward)));
        }
    }

    public IEnumerable<(string Key, Email.Annex Gift)> OpenGifts =>
        OpenBigRewards.Select(big => (big.Key, new Email.Annex
        {
            softCurrency = big.Reward.softCurrency ?? 0, hardCurrency = big.Reward.hardCurrency ?? 0, chests = CratesOf(big.Reward),
        }));

    /// <summary>Mails crates that weren't opened during the event: nothing leads to them afterwards.</summary>
    public void SendWaitingCrates()
    {
        if (Activities.IsChristmasActivity || Account.Christmas is not { Waiting: { } waiting } visits)
            return;
        visits.Waiting = null;
        Mailer.SendReward(Player, Promises.Christmas, new() { chests = CratesOf(waiting) });
    }

    /// <summary>Opens the crates that wait, also after the event.</summary>
    public void OpenCrates()
    {
        if (Account.Christmas is not { Waiting: { } waiting } visits)
            throw new Refusal("No crate waits for him");
        visits.Waiting = null;
        foreach (var id in CratesOf(waiting))
            Player.Open(Data.Chests[id]);
    }

    private List<UniqueId> CratesOf(XmasEventReward gift)
    {
        (ChestData.Type Kind, int? Count)[] crates =
        [
            (ChestData.Type.Common, gift.bronzeCrate), (ChestData.Type.Rare, gift.silverCrate), (ChestData.Type.Legendary, gift.goldCrate),
            (ChestData.Type.Platinum, gift.platinumCrate), (ChestData.Type.Diamond, gift.diamondCrate),
        ];
        return [.. crates.SelectMany(some =>
            Enumerable.Repeat(Data.Chests.First(crate => crate.ChestType == some.Kind).UniqueId, some.Count ?? 0))];
    }

    /// <summary>Crates of an earlier year are kept.</summary>
    private Account.ChristmasVisits VisitsOf(string? start)
    {
        if (Account.Christmas is not { } visits || visits.Start != start)
            Account.Christmas = visits = new() { Start = start, Waiting = Account.Christmas?.Waiting };
        return visits;
    }

    /// <summary>Grants the one thing that a gift contains. Crates wait until the player opens them.</summary>
    private void Grant(Account.ChristmasVisits visits, XmasEventReward gift)
    {
        if (gift is { softCurrency: > 0 } or { hardCurrency: > 0 })
            Player.Grant(new Email.Annex { softCurrency = gift.softCurrency ?? 0, hardCurrency = gift.hardCurrency ?? 0 });
        else
            visits.Waiting = Sum(visits.Waiting ?? new(), gift);
    }

    private static XmasEventReward Sum(XmasEventReward one, XmasEventReward other) => new()
    {
        bronzeCrate = Sum(one.bronzeCrate, other.bronzeCrate),
        silverCrate = Sum(one.silverCrate, other.silverCrate),
        goldCrate = Sum(one.goldCrate, other.goldCrate),
        platinumCrate = Sum(one.platinumCrate, other.platinumCrate),
        diamondCrate = Sum(one.diamondCrate, other.diamondCrate),
    };

    private static int? Sum(int? one, int? other) => one == null ? other : one + (other ?? 0);

    private XmasEventReward ScaleToLeague(XmasEventReward gift)
    {
        var own = Json.Read<XmasEventReward>(Json.Write(gift))!;
        own.softCurrency *= Player.League.RewardWin;
        return own;
    }
}
