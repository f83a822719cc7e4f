using Duskroll.Events;
using Duskroll.Players.Records;
using Duskroll.Shop;

namespace Duskroll.LocalServer.Accounts.Parts;

/// <summary>Battle passes: points from battles open rewards step by step. A second row of rewards can be bought.</summary>
public sealed class MilitaryOrders(Player player) : PlayerPart(player)
{
    /// <summary>Length of the service order, which has no dates of its own: one follows the other.</summary>
    private const int WeeksOfOrder = 4;

    /// <summary>True while the season's order runs, in which season coins can be earned.</summary>
    public bool HasTokenSeason =>
        Passes.Exists(pass => pass.category == Activity.MilitaryMeritCategory_1 && SeasonOf(pass) is { } season && season.Start <= Now);

    private List<Metagame.MilitaryMerit> Passes => Config.militaryMerit ?? [];

    /// <summary>The player's progress in an order; null while it doesn't run for him.</summary>
    public MilitaryMerit? Find(int category) => Account.Merits.Find(merit => merit.category == category);

    /// <summary>Grants the rewards of a step: "base", "extra", or "all".</summary>
    public MilitaryMerit Claim(int category, int target, string rewardType)
    {
        var (merit, pass) = Require(category);
        var step = pass.contents!.Find(step => step.target == target);
        if (step == null || merit.totalScores < target || pass.config!.HoldsBack(target, merit.hasExtraGear))
            throw new Refusal("He hasn't reached it");
        if (rewardType != "base" && !merit.hasExtraRewards)
            throw new Refusal("The second row isn't his");
        var gains = 0;
        if (rewardType is "base" or "all" && Take(merit.receivedRewards!, step.rewards))
            gains++;
        if (rewardType is "extra" or "all" && Take(merit.receivedExtraRewards!, step.extraRewards))
            gains++;
        // The game adds the rewards after every success.
        return gains > 0 ? merit : throw new Refusal("He has it already");

        bool Take(List<int> received, Email.Annex? rewards)
        {
            if (received.Contains(target))
                return false;
            received.Add(target);
            Player.Grant(rewards ?? new());
            return true;
        }
    }

    /// <summary>Buys the points up to a step, which is possible shortly before the end.</summary>
    public MilitaryMerit BuyPoints(int category, int target)
    {
        var (merit, pass) = Require(category);
        if (!merit.hasExtraRewards || merit.endDate - Now > TimeSpan.FromDays(pass.config!.convertLimitDays))
            throw new Refusal("Points can't be bought now");
        if (target <= merit.totalScores || !pass.contents!.Exists(step => step.target == target))
            throw new Refusal("There is nothing to buy");
        Player.PayGold(pass.PriceOf(target - merit.totalScores));
        merit.totalScores = target;
        return merit;
    }

    /// <summary>Adds the points that the game has counted for the season's order, limited to what the battles since the last time can
    /// bring, and by day.</summary>
    public MilitaryMerit AddSeasonScore(int score)
    {
        var (merit, pass) = Require(Activity.MilitaryMeritCategory_1);
        if (Account.SeasonBattles == 0 || score < 0)
            throw new Refusal("There was no battle for it");
        AddScore(merit, pass, Math.Min(score, pass.config!.ScoreOf(Account.SeasonBattles, Account.SeasonKills)));
        (Account.SeasonBattles, Account.SeasonKills) = (0, 0);
        return merit;
    }

    /// <summary>Unlocks a bought part of an order: its second row, or the season's gear. Refused in an order's first seconds, since the
    /// purchase may have been meant for the one before it.</summary>
    public void Open(PackItemData.OrderPart part)
    {
        if (part == PackItemData.OrderPart.ExtraCard)
        {
            Player.CheckIn.OpenExtraRow();
            return;
        }
        var (merit, _) =
            Require(part == PackItemData.OrderPart.ServicePay ? Activity.MilitaryMeritCategory_0 : Activity.MilitaryMeritCategory_1);
        if (Now - merit.startDate < Player.MaxLatency)
            throw new Refusal("This order has only just begun");
        ref var owned = ref merit.hasExtraRewards;
        if (part == PackItemData.OrderPart.SeasonGear)
            owned = ref merit.hasExtraGear;
        owned = owned ? throw new Refusal("This part of the order is his already") : true;
    }

    private (MilitaryMerit Merit, Metagame.MilitaryMerit Pass) Require(int category) =>
        Find(category) is { } merit && Activities.GetMilitaryMerit(category) is { } pass
            ? (merit, pass)
            : throw new Refusal("No such order runs");

    public void Count(BattleResult battle)
    {
        Account.SeasonKills += battle.kills;
        if (Find(Activity.MilitaryMeritCategory_0) is { } merit
            && Passes.Find(pass => pass.category == merit.category) is { config: { } rules } pass)
            AddScore(merit, pass, rules.ScoreOf(1, battle.kills));
    }

    private static void AddScore(MilitaryMerit merit, Metagame.MilitaryMerit pass, int score)
    {
        var gain = Math.Clamp(pass.config!.dailyLimit - merit.dailyScore, 0, score);
        (merit.dailyScore, merit.totalScores) = (merit.dailyScore + gain, merit.totalScores + gain);
    }

    /// <summary>Ends orders whose time is over, and begins the next ones.</summary>
    public void RollOver()
    {
        foreach (var pass in Passes)
        {
            var merit = Find(pass.category);
            if (merit != null && merit.endDate <= Now)
            {
                GrantWhatIsLeft(merit, pass);
                Account.Merits.Remove(merit);
                merit = null;
            }
            if (SeasonOf(pass) is not { } season || (merit == null && !CanBegin(pass)))
                continue;
            if (merit == null)
                Account.Merits.Add(
                    merit = new() { category = pass.category, receivedRewards = [], receivedExtraRewards = [], version = "" });
            // The order may begin later when the clock is behind.
            if (merit.startDate <= Now)
                (merit.startDate, merit.endDate) = season;
            if (merit.dailyResetTime <= Now)
                (merit.dailyScore, merit.dailyResetTime) = (0, Now.Date.AddDays(1));
        }
    }

    /// <summary>Whether the player may begin an order, which stays his until its end even if the requirements change. The season's order
    /// waits for the shop that takes its coins.</summary>
    private bool CanBegin(Metagame.MilitaryMerit pass) =>
        Player.HasReached(UniqueId.TryParse(pass.config!.rankUnlocked ?? "", out var rank) ? Data.Ranks.Get(rank) : null)
            && (pass.category != Activity.MilitaryMeritCategory_1 || !Player.SeasonShop.IsLocked);

    /// <summary>Start and end of the running order, or null.</summary>
    private (DateTime Start, DateTime End)? SeasonOf(Metagame.MilitaryMerit pass)
    {
        if (pass.config is not { enabled: true } rules)
            return null;
        if (rules.EndDate is { } end)
            return rules.StartDate is { } start && start <= Now && Now < end ? (start, end) : null;
        var ahead = TimeSpan.FromDays(Account.OrderDaysAhead);
        var week = Player.LeagueWeekOf(Now + ahead) / WeeksOfOrder * WeeksOfOrder;
        return (Player.MondayOf(week) - ahead, Player.MondayOf(week + WeeksOfOrder) - ahead);
    }

    /// <summary>Grants rewards that were reached and not collected, unless they are worthless by now.</summary>
    private void GrantWhatIsLeft(MilitaryMerit merit, Metagame.MilitaryMerit pass)
    {
        var reached = pass.contents!.FindAll(
            step => step.target <= merit.totalScores && !pass.config!.HoldsBack(step.target, merit.hasExtraGear));
        var gains = GrantRow(merit.receivedRewards!, static step => step.rewards);
        if (merit.hasExtraRewards)
            gains += GrantRow(merit.receivedExtraRewards!, static step => step.extraRewards);
        if (gains == 0)
            return;
        Player.HasUnaskedGains = true;
        Mailer.SendNotice(Player, merit.category == Activity.MilitaryMeritCategory_0 ? "events.service-order" : "events.season-order");

        int GrantRow(List<int> received, Func<Metagame.MilitaryMeritContent, Email.Annex?> rewardsOf)
        {
            var left = reached.FindAll(step =>
                !received.Contains(step.target) && rewardsOf(step) is { } gift && Player.SeasonShop.HasUseFor(gift, merit.startDate));
            received.AddRange(left.Select(static step => step.target));
            left.ForEach(step => Player.Grant(rewardsOf(step)!));
            return left.Count;
        }
    }
}
