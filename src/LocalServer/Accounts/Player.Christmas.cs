using Duskroll.Core.Clocks;
using Duskroll.Players.Records;

namespace Duskroll.LocalServer.Accounts;

// A gift for each day of Christmas on which he comes, and crates for coming often.
public sealed partial class Player
{
    /// <summary>His first visit of a day brings its gift. The answer to it names the gift, once; a crate is named until he has opened
    /// it.</summary>
    public XmasEvent ShowChristmas()
    {
        if (!Activities.IsChristmasActivity)
            return new() { rewards = [], bigRewards = [], collectedRewards = [] };
        var (plan, start) = (server.Christmas, Activities.christmasActivity!.startDate);
        var visits = VisitsOf(start);
        var begin = ServerDate.Parse(start)!.Value;
        var day = (int)(Now - begin).TotalDays;
        var today = day < plan.rewards!.Count && !visits.Collected.Contains($"{day}") ? ForHisLeague(plan.rewards[day]) : null;
        if (today != null)
        {
            visits.Collected.Add($"{day}");
            Grant(visits, today);
        }
        return new()
        {
            enabled = true,
            startDate = begin,
            dayIndex = day,
            collectedRewards = visits.Collected,
            rewards = [.. plan.rewards.Select(ForHisLeague)],
            bigRewards = plan.bigRewards,
            reward = today ?? visits.Waiting,
        };
    }

    /// <summary>The first of the big rewards for which he has come often enough.</summary>
    public XmasEventBigReward TakeBigChristmasReward()
    {
        var visits = Account.Christmas;
        var days = visits?.Collected.Count(key => !key.StartsWith("big_", StringComparison.Ordinal)) ?? 0;
        var at = server.Christmas.bigRewards!.FindIndex(
            reward => days >= reward.nCheckins && !visits!.Collected.Contains($"big_{server.Christmas.bigRewards.IndexOf(reward)}"));
        if (at < 0 || !Activities.IsChristmasActivity)
            throw new Refusal("He has to come more often");
        var reward = ForHisLeague(server.Christmas.bigRewards[at]);
        visits!.Collected.Add($"big_{at}");
        Grant(visits, reward);
        return new() { reward = reward, key = $"big_{at}" };
    }

    /// <summary>Opens what waits, also after the event.</summary>
    public void OpenChristmasCrates()
    {
        if (Account.Christmas is not { Waiting: { } waiting } visits)
            throw new Refusal("No crate waits for him");
        visits.Waiting = null;
        foreach (var (kind, count) in ((Crates.ChestData.Type, int?)[])
            [
                (Crates.ChestData.Type.Common, waiting.bronzeCrate), (Crates.ChestData.Type.Rare, waiting.silverCrate),
                (Crates.ChestData.Type.Legendary, waiting.goldCrate),
                (Crates.ChestData.Type.Platinum, waiting.platinumCrate), (Crates.ChestData.Type.Diamond, waiting.diamondCrate),
            ])
        {
            for (var i = 0; i < count; i++)
                Open(Data.Chests.First(crate => crate.ChestType == kind));
        }
    }

    /// <summary>What waits from another year is his all the same.</summary>
    private Account.ChristmasVisits VisitsOf(string? start)
    {
        if (Account.Christmas is not { } visits || visits.Start != start)
            Account.Christmas = visits = new() { Start = start, Waiting = Account.Christmas?.Waiting };
        return visits;
    }

    /// <summary>A gift is one thing. Crates wait until he opens them.</summary>
    private void Grant(Account.ChristmasVisits visits, XmasEventReward gift)
    {
        if (gift.softCurrency > 0)
            User.softCurrency += gift.softCurrency.Value;
        else if (gift.hardCurrency > 0)
            User.hardCurrency += gift.hardCurrency.Value;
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

    private XmasEventReward ForHisLeague(XmasEventReward gift)
    {
        var own = Json.Read<XmasEventReward>(Json.Write(gift))!;
        own.softCurrency *= League.RewardWin;
        return own;
    }
}
