using Duskroll.Players.Records;

namespace Duskroll.LocalServer.Accounts;

// The lucky draw: a wheel of prizes that is another one each week.
public sealed partial class Player
{
    /// <summary>A week's draws are counted anew from Monday on, when the wheel has turned, too. Each day brings a free one.</summary>
    private void TurnDraws()
    {
        if (User.luckDrawStates is not { } states || states.resetTime < Now)
            User.luckDrawStates = states = new()
            {
                resetTime = NextMonday(Now).AddSeconds(-1), freeResetTime = User.luckDrawStates?.freeResetTime ?? default,
                free = User.luckDrawStates?.free ?? false,
            };
        if (states.freeResetTime < Now)
            (states.free, states.freeResetTime) = (true, Now.Date.AddDays(1).AddSeconds(-1));
    }

    /// <summary>Paid with today's free one, a ticket or gold.</summary>
    public LuckDrawReward Draw(string type)
    {
        var states = User.luckDrawStates!;
        switch (type)
        {
            case "free" when states.free:
                states.free = false;
                break;
            case "ticket":
                Pay(ref User.luckyTicket, DrawRules.onceLuckyTicket);
                break;
            case "gold":
                PayGold(Activities.LuckDrawOnceHardCurrency);
                break;
            default:
                throw new Refusal("He can't pay for it that way");
        }
        return Draw(1);
    }

    public LuckDrawReward DrawTenTimes()
    {
        PayGold(Activities.LuckDrawTenHardCurrency);
        return Draw(DrawRules.tenTimesLuckDraw);
    }

    /// <summary>What a number of draws brings, once a week.</summary>
    public void TakeDrawGift(string target)
    {
        if (TakePromised(DrawGifts, target))
            return;
        var gift = OpenDrawGifts.FirstOrDefault(open => open.Key == target).Gift ?? throw new Refusal("There is nothing to be had");
        User.luckDrawStates!.receivedRewards.Add(target);
        Grant(gift);
    }

    private IEnumerable<(string Key, Email.Annex Gift)> OpenDrawGifts =>
        User.luckDrawStates is not { } states ? []
            : (server.Configuration.Values.luckDraw?.extraRewards ?? [])
                .Where(gift => states.count >= AmountOf(gift.target) && !states.receivedRewards.Contains(gift.target!)
                    && (gift.rewards?.tokens.Count is not > 0 || HasTokenShop))
                .Select(static gift => (gift.target!, gift.rewards ?? new()));

    private Metagame.LuckDrawConfig DrawRules => server.Configuration.Values.luckDraw?.config ?? throw new Refusal("There is no draw");

    private LuckDrawReward Draw(int times)
    {
        var (wheel, won, index) =
            (Activities.CurrentluckDrawRewards ?? throw new Refusal("The wheel is empty"), new List<Email.Annex>(), 0);
        for (var i = 0; i < times; i++)
        {
            index = DrawIndex(wheel.ConvertAll(ChanceOf));
            User.engine = User.engine >= DrawRules.engineLimit ? 0 : Math.Min(User.engine + DrawRules.engineBuff, DrawRules.engineLimit);
            User.luckDrawStates!.count++;
            Grant(wheel[index]);
            if (wheel[index].militaryToken > 0)
                NoteToken();
            won.Add(wheel[index]);
        }
        return new()
        {
            user = new() { engine = User.engine, luckDrawStates = User.luckDrawStates }, rewards = won, index = index,
            chestRewards = new() { rewards = Opened },
        };
    }

    /// <summary>When the engine is warm there are only rare prizes, and of them the best ones come more often than else.</summary>
    private int ChanceOf(Email.Annex prize)
    {
        var chance = server.Chances.draw[prize.rarity];
        return User.engine < DrawRules.engineLimit ? chance : prize.rarity == 0 ? 0
            : prize.rarity == 1 ? chance
            : (int)(chance * DrawRules.buffValue);
    }
}
