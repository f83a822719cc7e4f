using Duskroll.Players.Records;
using Duskroll.Shop;

namespace Duskroll.LocalServer.Accounts;

// Purchase limits of packs, which count anew in each cycle.
public sealed partial class Player
{
    private const int MaxNotes = 20;

    /// <summary>Takes over the pack cycles that the game has begun (it does when it first shows a pack), and its notes on other offers.
    /// Purchases in a cycle are only counted here.</summary>
    public void UpdatePackCycles(Dictionary<UniqueId, UserProfile.AdState?> told)
    {
        var states = (User.packsStates ?? []).Where(state => Data.Packs.Contains(state.Key)).ToDictionary();
        var notes = 0;
        foreach (var (id, state) in told)
        {
            if (state == null)
                continue;
            if (!Data.Packs.Contains(id) && ++notes <= MaxNotes)
                states[id] = state;
            // A cycle that began earlier would be over sooner.
            else if (Data.Packs.Get(id) is { CycleLimit: > 0 } pack && state.cycleStartDate is { } start
                && pack.FindCycle(states, Now) == null)
                states[id] = new()
                {
                    cycleStartDate = new DateTime(Math.Clamp(start.Ticks, (Now - MaxLatency).Ticks, Now.Ticks), DateTimeKind.Utc),
                };
        }
        User.packsStates = states;
    }

    /// <summary>Counts a purchase, and returns how many there were in this cycle.</summary>
    private int CountPurchase(PackItemData pack, int count = 1)
    {
        if (pack.Category == PackItemData.PackCategory.DailyHardCurrency)
            return Account.ActivityLogs.dailyHardPackState!.purchasedCount += count;
        if (pack.CycleLimit <= 0)
            return 0;
        var states = User.packsStates ??= [];
        var cycle = pack.FindCycle(states, Now) ?? (states[pack.UniqueId] = new() { cycleStartDate = Now });
        return cycle.cycleCount += count;
    }

    /// <summary>Resets the pack for real money that can be bought once a day.</summary>
    private void RollOverDailyPack()
    {
        var pack = Account.ActivityLogs.dailyHardPackState ??= new();
        if (pack.refreshDate > Now)
            return;
        pack.packId = Data.Packs.FirstOrDefault(pack => pack.Category == PackItemData.PackCategory.DailyHardCurrency)?.UniqueId ?? default;
        (pack.refreshDate, pack.purchasedCount) = (Now.Date.AddDays(1), 0);
    }
}
