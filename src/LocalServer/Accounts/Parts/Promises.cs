using Duskroll.Core.Clocks;
using Duskroll.Players.Records;

namespace Duskroll.LocalServer.Accounts.Parts;

/// <summary>What an event has promised for something that he has done is his, also when nobody collects it before the end.</summary>
public sealed class Promises(Player player) : PlayerPart(player)
{
    public const string Recharge = "events.recharge";
    public const string Christmas = "events.christmas";
    public const string Draw = "crates-draw.lucky-draw";
    public const string LevelGifts = "career.level-gifts";
    private const string Tower = "events-tower.fortune-tower";
    private const string PackSet = "offers.set-of-packs";

    /// <summary>Notes what he could collect now.</summary>
    public void Note()
    {
        Note(Recharge, ServerDate.Parse(Activities.totalRechargeActivity?.endDate), Player.OpenRechargeGifts);
        Note(Christmas, ServerDate.Parse(Activities.christmasActivity?.endDate), Player.Christmas.OpenGifts);
        Note(Draw, User.luckDrawStates?.resetTime, Player.LuckyDraw.OpenGifts);
        // These have no last day, but the configuration may stop telling of them.
        Note(Tower, Told.fortuneTower?.config == null ? null : DateTime.MaxValue, Player.Tower.Finds);
        Note(LevelGifts, ServerDate.Parse(Told.activity?.newPlayerScoreActivity?.endDate), Player.OpenLevelGifts);
        Note(PackSet, Player.FullSet == null ? null : DateTime.MaxValue, Player.OpenSets);
    }

    /// <summary>Sends what was left when its event ended. It is sent when his game fetches his profile: until then it may still ask for
    /// it.</summary>
    public void Keep()
    {
        foreach (var promise in Account.Promises.Where(promise => promise.End <= Now).ToList())
        {
            Account.Promises.Remove(promise);
            if (Player.SeasonShop.HasUseFor(promise.Gift, promise.End))
                Post.Bring(Player, promise.Event, promise.Gift);
            Settle(promise);
        }
        Player.Christmas.SendWaitingCrates();
    }

    private void Note(string title, DateTime? end, IEnumerable<(string Key, Email.Annex Gift)> open)
    {
        if (end is not { } until || until <= Now)
        {
            // It has ended before its time.
            foreach (var promise in Account.Promises.Where(promise => promise.Event == title && promise.End > Now))
                promise.End = Now;
            return;
        }
        Account.Promises.RemoveAll(promise => promise.Event == title && promise.End > Now);
        Account.Promises.AddRange(
            open.Select(gift => new Account.Promise { Event = title, Key = gift.Key, End = until, Gift = gift.Gift }));
    }

    /// <summary>What comes back one day finds that he has had this.</summary>
    private void Settle(Account.Promise promise)
    {
        if (promise.Event == Tower)
            Account.Tower = null;
        else if (promise.Event == LevelGifts)
            Account.ClaimedLevels.Add(promise.Key);
        else if (promise.Event == PackSet)
            Account.ClaimedSets.Add(UniqueId.Parse(promise.Key));
        else if (promise.Event == Christmas)
            Account.Christmas?.Collected.Add(promise.Key);
        else if (promise.Event == Recharge)
            User.accumulativeRecharge?.Values.FirstOrDefault(paid => Player.IsDue(paid, promise.Key))?.receivedRewards.Add(promise.Key);
    }

    /// <summary>A press that comes after the event's end is as good as one before.</summary>
    public bool Take(string title, string key)
    {
        if (Account.Promises.Find(promise => promise.Event == title && promise.Key == key && promise.End <= Now) is not { } promise)
            return false;
        Account.Promises.Remove(promise);
        Settle(promise);
        Player.Grant(promise.Gift);
        return true;
    }

    /// <summary>He gets it in another way. Answers whether there was something to be had after an event's end.</summary>
    public bool Break(string title, string key) =>
        Account.Promises.RemoveAll(promise => promise.Event == title && promise.Key == key && promise.End <= Now) > 0;
}
