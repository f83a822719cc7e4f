using Duskroll.Players.Records;
using Duskroll.Shop;

namespace Duskroll.LocalServer.Accounts;

// How often he has bought what is sold only so often in a cycle of time.
public sealed partial class Player
{
    private const int MostNotes = 20;

    /// <summary>His game begins a pack's cycle when he first sees it, and knows from when on he has been offered other things. What he
    /// has bought in a cycle is counted here alone.</summary>
    public void NoteCycles(Dictionary<UniqueId, UserProfile.AdState?> told)
    {
        var states = (User.packsStates ?? []).Where(state => Data.Packs.Contains(state.Key)).ToDictionary();
        var notes = 0;
        foreach (var (id, state) in told)
        {
            if (state == null)
                continue;
            if (!Data.Packs.Contains(id) && ++notes <= MostNotes)
                states[id] = state;
            // An earlier one would be over sooner.
            else if (Data.Packs.Get(id) is { CycleLimit: > 0 } pack && state.cycleStartDate is { } start
                && pack.FindCycle(states, Now) == null)
                states[id] = new()
                {
                    cycleStartDate = new DateTime(Math.Clamp(start.Ticks, (Now - LongestDelay).Ticks, Now.Ticks), DateTimeKind.Utc),
                };
        }
        User.packsStates = states;
    }

    /// <summary>How often he has it now in this cycle.</summary>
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

    /// <summary>One pack for real money can be bought once a day.</summary>
    private void TurnDailyPack()
    {
        var pack = Account.ActivityLogs.dailyHardPackState ??= new();
        if (pack.refreshDate > Now)
            return;
        pack.packId = Data.Packs.FirstOrDefault(pack => pack.Category == PackItemData.PackCategory.DailyHardCurrency)?.UniqueId ?? default;
        (pack.refreshDate, pack.purchasedCount) = (Now.Date.AddDays(1), 0);
    }
}
