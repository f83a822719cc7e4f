using Duskroll.Players.Records;

namespace Duskroll.LocalServer.Accounts.Parts;

/// <summary>A wheel of prizes that is another one each week.</summary>
public sealed class LuckyDraw(Player player) : PlayerPart(player)
{
    /// <summary>A week's draws are counted anew from Monday on, when the wheel has turned, too. Each day brings a free one.</summary>
    public void Turn()
    {
        if (User.luckDrawStates is not { } states || states.resetTime < Now)
            User.luckDrawStates = states = new()
            {
                freeResetTime = User.luckDrawStates?.freeResetTime ?? default, free = User.luckDrawStates?.free ?? false,
                resetTime = EndOfWeek(Now),
            };
        if (states.freeResetTime < Now)
            (states.free, states.freeResetTime) = (true, Now.Date.AddDays(1).AddSeconds(-1));
    }

    public static DateTime EndOfWeek(DateTime now) => Player.NextMonday(now).AddSeconds(-1);

    /// <summary>Paid with today's free one, a ticket or gold.</summary>
    public LuckDrawReward Once(string type)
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

    public LuckDrawReward TenTimes()
    {
        Player.PayGold(Player.AskSales(static sales => sales.LuckDrawTenHardCurrency));
        return Draw(Rules.tenTimesLuckDraw);
    }

    /// <summary>What a number of draws brings, once a week.</summary>
    public void TakeGift(string target)
    {
        if (Player.Promises.Take(Promises.Draw, target))
            return;
        var gift = OpenGifts.FirstOrDefault(open => open.Key == target).Gift ?? throw new Refusal("There is nothing to be had");
        User.luckDrawStates!.receivedRewards.Add(target);
        Player.Grant(gift);
    }

    public IEnumerable<(string Key, Email.Annex Gift)> OpenGifts =>
        User.luckDrawStates is not { } states ? []
            : (Told.luckDraw?.extraRewards ?? [])
                .Where(gift => states.count >= Player.AmountOf(gift.target) && !states.receivedRewards.Contains(gift.target!)
                    && (gift.rewards?.tokens.Count is not > 0 || Player.SeasonShop.IsOpen))
                .Select(static gift => (gift.target!, gift.rewards ?? new()));

    private Metagame.LuckDrawConfig Rules => Told.luckDraw?.config ?? throw new Refusal("There is no draw");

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
                Player.NoteToken();
            won.Add(wheel[index]);
        }
        return new()
        {
            user = new() { engine = User.engine, luckDrawStates = User.luckDrawStates }, rewards = won, index = index,
            chestRewards = new() { rewards = Player.Opened },
        };
    }

    /// <summary>When the engine is warm there are only rare prizes, and of them the best ones come more often than else.</summary>
    private int ChanceOf(Email.Annex prize)
    {
        var chance = Server.Chances.draw[prize.rarity];
        return User.engine < Rules.engineLimit ? chance : prize.rarity == 0 ? 0
            : prize.rarity == 1 ? chance
            : (int)(chance * Rules.buffValue);
    }
}
