using Duskroll.Players.Records;

namespace Duskroll.LocalServer.Accounts.Parts;

/// <summary>A wheel of prizes, which change every week. Its days end a second before midnight, and that second belongs to the next
/// one.</summary>
public sealed class LuckyDraw(Player player) : PlayerPart(player)
{
    private static readonly TimeSpan _lastSecond = TimeSpan.FromSeconds(1);

    /// <summary>Resets the number of draws on Monday, and adds a free one every day.</summary>
    public void RollOver()
    {
        if (User.luckDrawStates is not { } states || states.resetTime < Now)
            User.luckDrawStates = states = new()
            {
                freeResetTime = User.luckDrawStates?.freeResetTime ?? default, free = User.luckDrawStates?.free ?? false,
                resetTime = EndOfWeek(Now),
            };
        if (states.freeResetTime < Now)
            (states.free, states.freeResetTime) = (true, (Now + _lastSecond).Date.AddDays(1) - _lastSecond);
    }

    public static DateTime EndOfWeek(DateTime now) => Player.NextMonday(now + _lastSecond) - _lastSecond;

    /// <summary>Draws once, paid with the free draw, a ticket or gold.</summary>
    public LuckDrawReward DrawOnce(string type)
    {
        var states = User.luckDrawStates!;
        switch (type)
        {
            case "free" when states.free:
                states.free = false;
                break;
            case "ticket":
                Player.Pay(ref User.luckyTicket, Rules.onceLuckyTicket);
                break;
            case "gold":
                Player.PayGold(Player.AskSales(static sales => sales.LuckDrawOnceHardCurrency));
                break;
            default:
                throw new Refusal("He can't pay for it that way");
        }
        return Draw(1);
    }

    public LuckDrawReward DrawTenTimes()
    {
        Player.PayGold(Player.AskSales(static sales => sales.LuckDrawTenHardCurrency));
        return Draw(Rules.tenTimesLuckDraw);
    }

    /// <summary>Grants the gift for a number of draws, once a week.</summary>
    public void CollectGift(string target)
    {
        if (Player.Promises.Collect(Promises.Draw, target))
            return;
        var gift = OpenGifts.FirstOrDefault(open => open.Key == target).Gift ?? throw new Refusal("There is nothing to be had");
        User.luckDrawStates!.receivedRewards.Add(target);
        Player.Grant(gift);
    }

    public IEnumerable<(string Key, Email.Annex Gift)> OpenGifts =>
        User.luckDrawStates is not { } states ? []
            : (Config.luckDraw?.extraRewards ?? [])
                .Where(gift => states.count >= Player.AmountOf(gift.target) && !states.receivedRewards.Contains(gift.target!)
                    && (gift.rewards?.tokens.Count is not > 0 || Player.SeasonShop.IsOpen))
                .Select(static gift => (gift.target!, gift.rewards ?? new()));

    private Metagame.LuckDrawConfig Rules => Config.luckDraw?.config ?? throw new Refusal("There is no draw");

    private LuckDrawReward Draw(int times)
    {
        var (wheel, won, index) =
            (Activities.CurrentluckDrawRewards ?? throw new Refusal("The wheel is empty"), new List<Email.Annex>(), 0);
        for (var i = 0; i < times; i++)
        {
            index = Player.DrawIndex(wheel.ConvertAll(ChanceOf));
            User.engine = User.engine >= Rules.engineLimit ? 0 : Math.Min(User.engine + Rules.engineBuff, Rules.engineLimit);
            User.luckDrawStates!.count++;
            Player.Grant(wheel[index]);
            if (wheel[index].militaryToken > 0)
                Player.AddTokenFeat();
            won.Add(wheel[index]);
        }
        return new()
        {
            user = new() { engine = User.engine, luckDrawStates = User.luckDrawStates }, rewards = won, index = index,
            chestRewards = new() { rewards = Player.Opened },
        };
    }

    /// <summary>Weight of a prize in the draw. A full engine excludes common prizes, and makes the best ones more likely.</summary>
    private int ChanceOf(Email.Annex prize)
    {
        var chance = Server.LootTables.draw[prize.rarity];
        return User.engine < Rules.engineLimit ? chance : prize.rarity == 0 ? 0
            : prize.rarity == 1 ? chance
            : (int)(chance * Rules.buffValue);
    }
}
