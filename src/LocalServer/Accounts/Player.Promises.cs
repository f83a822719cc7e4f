using Duskroll.Core.Clocks;
using Duskroll.Players.Records;

namespace Duskroll.LocalServer.Accounts;

public sealed partial class Account
{
    /// <summary>What he has reached in events, and not collected yet.</summary>
    public List<Promise> Promises { get; set; } = [];

    /// <summary>One gift, by the plan under which he has reached it: when the event is over, the configuration tells of the next one.</summary>
    public sealed class Promise
    {
        /// <summary>The title of the letter that brings it.</summary>
        public string Event { get; set; } = "";

        public string Key { get; set; } = "";

        public DateTime End { get; set; }

        public Email.Annex Gift { get; set; } = new();
    }
}

// What an event has promised for something that he has done is his, also when nobody collects it before the end.
public sealed partial class Player
{
    private const string RechargeGifts = "events.recharge";
    private const string ChristmasGifts = "events.christmas";
    private const string DrawGifts = "crates-draw.lucky-draw";

    /// <summary>Notes what he could collect now.</summary>
    public void NotePromises()
    {
        Note(RechargeGifts, ServerDate.Parse(Activities.totalRechargeActivity?.endDate), OpenRechargeGifts);
        Note(ChristmasGifts, ServerDate.Parse(Activities.christmasActivity?.endDate), OpenChristmasGifts);
        Note(DrawGifts, User.luckDrawStates?.resetTime, OpenDrawGifts);
    }

    /// <summary>Sends what was left when its event ended. It is sent when his game fetches his profile: until then it may still ask for
    /// it.</summary>
    private void KeepPromises()
    {
        foreach (var promise in Account.Promises.Where(promise => promise.End <= Now).ToList())
        {
            Account.Promises.Remove(promise);
            Post.Bring(this, promise.Event, promise.Gift);
        }
        SendWaitingCrates();
    }

    private void Note(string title, DateTime? end, IEnumerable<(string Key, Email.Annex Gift)> open)
    {
        if (end is not { } until || until <= Now)
            return;
        Account.Promises.RemoveAll(promise => promise.Event == title && promise.End > Now);
        Account.Promises.AddRange(open.Select(gift => new Account.Promise { Event = title, Key = gift.Key, End = until, Gift = gift.Gift }));
    }

    /// <summary>A press that comes after the event's end is as good as one before.</summary>
    private bool TakePromised(string title, string key)
    {
        var gift = Account.Promises.Find(promise => promise.Event == title && promise.Key == key && promise.End <= Now)?.Gift;
        if (!BreakPromise(title, key))
            return false;
        Grant(gift!);
        return true;
    }

    /// <summary>He gets it in another way. Answers whether there was something to be had after an event's end.</summary>
    private bool BreakPromise(string title, string key) =>
        Account.Promises.RemoveAll(promise => promise.Event == title && promise.Key == key && promise.End <= Now) > 0;
}
