using Duskroll.Core.Clocks;
using Duskroll.Players.Records;

namespace Duskroll.LocalServer.Accounts.Parts;

/// <summary>Rewards that a player has earned in events. They are recorded, so that he gets them even if he doesn't collect them before the
/// event ends.</summary>
public sealed class Promises(Player player) : PlayerPart(player)
{
    public const string Recharge = "events.recharge";
    public const string Christmas = "events.christmas";
    public const string Draw = "crates-draw.lucky-draw";
    public const string LevelGifts = "career.level-gifts";
    private const string Tower = "events-tower.fortune-tower";
    private const string PackSet = "offers.set-of-packs";

    /// <summary>Updates the recorded rewards of all running events from what the player could collect now.</summary>
    public void Record()
    {
        Record(Recharge, ServerDate.Parse(Activities.totalRechargeActivity?.endDate), Player.OpenRechargeGifts);
        Record(Christmas, ServerDate.Parse(Activities.christmasActivity?.endDate), Player.Christmas.OpenGifts);
        Record(Draw, User.luckDrawStates?.resetTime, Player.LuckyDraw.OpenGifts);
        // These have no end date, but may disappear from the configuration.
        Record(Tower, Config.fortuneTower?.config == null ? null : DateTime.MaxValue, Player.Tower.Finds);
        Record(LevelGifts, ServerDate.Parse(Config.activity?.newPlayerScoreActivity?.endDate), Player.OpenLevelGifts);
        Record(PackSet, Player.FullSet == null ? null : DateTime.MaxValue, Player.OpenSets);
    }

    /// <summary>Mails the rewards of ended events. Called when the game fetches the profile: until then it may still claim them.</summary>
    public void SendExpired()
    {
        foreach (var promise in Account.Promises.Where(promise => promise.End <= Now).ToList())
        {
            Account.Promises.Remove(promise);
            if (Player.SeasonShop.HasUseFor(promise.Gift, promise.End))
                Mailer.SendReward(Player, promise.Event, promise.Gift);
            MarkCollected(promise);
        }
        Player.Christmas.SendWaitingCrates();
    }

    private void Record(string title, DateTime? end, IEnumerable<(string Key, Email.Annex Gift)> open)
    {
        if (end is not { } until || until <= Now)
        {
            // The event has ended before its time.
            foreach (var promise in Account.Promises.Where(promise => promise.Event == title && promise.End > Now))
                promise.End = Now;
            return;
        }
        Account.Promises.RemoveAll(promise => promise.Event == title && promise.End > Now);
        Account.Promises.AddRange(
            open.Select(gift => new Account.Promise { Event = title, Key = gift.Key, End = until, Gift = gift.Gift }));
    }

    /// <summary>Marks a reward as collected in its event's own state, in case the event returns.</summary>
    private void MarkCollected(Account.Promise promise)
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

    /// <summary>Collects a reward after the end of its event. Returns false when there is none.</summary>
    public bool Collect(string title, string key)
    {
        if (Account.Promises.Find(promise => promise.Event == title && promise.Key == key && promise.End <= Now) is not { } promise)
            return false;
        Account.Promises.Remove(promise);
        MarkCollected(promise);
        Player.Grant(promise.Gift);
        return true;
    }

    /// <summary>Removes a reward that is granted in another way. Returns false when there was none of an ended event.</summary>
    public bool TryRemove(string title, string key) =>
        Account.Promises.RemoveAll(promise => promise.Event == title && promise.Key == key && promise.End <= Now) > 0;
}
