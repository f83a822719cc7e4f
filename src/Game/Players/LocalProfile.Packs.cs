using System.Text.Json.Nodes;
using Duskroll.Players.Records;
using Duskroll.Shop;

namespace Duskroll.Players;

// How often packs may still be bought. A pack with a limit has a cycle that its first look-up starts; packs of one group shut one another
// out for a cycle.
public sealed partial class LocalProfile
{
    private Dictionary<UniqueId, UserProfile.AdState>? _packsStates;
    private Dictionary<int, PackGroupData>? _packGroupStates;

    /// <summary>The running cycle of each pack that has a limit. Setting them finds out which pack holds each group.</summary>
    public Dictionary<UniqueId, UserProfile.AdState> PacksStates
    {
        get => _packsStates ??= [];
        set
        {
            Change(ref _packsStates, value);
            PackGroupStates = [];
            foreach (var (id, state) in PacksStates)
            {
                if (Data.Packs.Get(id) is { GroupId: > 0 and var group } && state.cycleStartDate is { } start
                    && !(PackGroupStates.TryGetValue(group, out var holder) && holder.startDate >= start))
                    PackGroupStates[group] = new PackGroupData(id, start);
            }
        }
    }

    /// <summary>The pack that holds each group, and since when.</summary>
    public Dictionary<int, PackGroupData> PackGroupStates
    {
        get => _packGroupStates ??= [];
        set => Change(ref _packGroupStates, value);
    }

    /// <summary>The sets of packs whose reward he has taken.</summary>
    public List<UniqueId> ClaimedSets { get; set => Change(ref field, value); } = [];

    /// <summary>The packs' states as the server keeps them.</summary>
    public JsonNode PacksStatesJson => Json.Write(PacksStates)!;

    /// <summary>Whether the pack can be bought now. The first question after a cycle's end starts the next one.</summary>
    public bool isPackAvailable(PackItemData.Item item, bool checkGroup)
    {
        if (item.Category == PackItemData.PackCategory.DailyHardCurrency)
            return isPackAvailableByDaily(item);
        if (checkGroup && !isPackAvailableByGroup(item))
            return false;
        if (item.Data.CycleLimit <= 0)
            return true;
        var state = GetPackState(item);
        if (item.Data.FindCycle(PacksStates, App.ServerTime) == null)
        {
            state.cycleCount = 0;
            state.cycleStartDate = App.ServerTime;
            Touch();
            if (checkGroup)
                updatePackGroupState(item);
            App.ProfileServer?.SyncPacksStates();
        }
        return state.cycleCount < item.Data.CycleLimit;
    }

    public bool isPackAvailableByGroup(PackItemData.Item item)
    {
        if (item.Data.GroupId <= 0 || !PackGroupStates.TryGetValue(item.Data.GroupId, out var holder))
            return true;
        if (App.ServerTime - holder.startDate <= item.Data.CycleDuration)
            return holder.uniqueId == item.UniqueId;
        deletePackGroupState(item.Data.GroupId);
        return true;
    }

    /// <summary>A daily pack can be bought once until the server starts the next day.</summary>
    public bool isPackAvailableByDaily(PackItemData.Item item) => ActivityLogs?.dailyHardPackState is not { purchasedCount: not 0 };

    /// <summary>When the pack's next cycle can begin.</summary>
    public DateTime GetNextCycle(PackItemData.Item item) =>
        item.Category == PackItemData.PackCategory.DailyHardCurrency ? ActivityLogs?.dailyHardPackState?.refreshDate ?? default
        : (GetPackState(item).cycleStartDate ?? App.ServerTime) + item.Data.CycleDuration;

    /// <summary>Counts a purchase of the pack.</summary>
    public void updatePacksStates(PackItemData.Item item)
    {
        Touch();
        if (item.Category == PackItemData.PackCategory.DailyHardCurrency)
        {
            ActivityLogs ??= new ActivityLogs();
            (ActivityLogs.dailyHardPackState ??= new ActivityLogs.DailyHardPackState()).purchasedCount++;
            return;
        }
        if (item.Data.CycleLimit <= 0)
            return;
        if (++GetPackState(item).cycleCount == item.Data.CycleLimit)
            updatePackGroupState(item);
        App.ProfileServer?.SyncPacksStates();
    }

    /// <summary>From now on the pack holds its group.</summary>
    public void updatePackGroupState(PackItemData.Item item)
    {
        if (item.Data.GroupId > 0)
            PackGroupStates[item.Data.GroupId] = new PackGroupData(item.UniqueId, App.ServerTime);
    }

    public void deletePackGroupState(int groupId) => PackGroupStates.Remove(groupId);

    /// <summary>Whether he has bought the pack as often as one can. Unlike the question whether it can be bought, this begins no new
    /// cycle.</summary>
    public bool HasAllOf(PackItemData pack) => pack.IsUsedUp(PacksStates, App.ServerTime);

    public int GetPackCycleCount(PackItemData.Item item) => PacksStates.GetValueOrDefault(item.UniqueId)?.cycleCount ?? 0;

    /// <summary>Keeps a state under any id among those of the packs.</summary>
    public void SetCacheStateLog(UniqueId id, UserProfile.AdState state)
    {
        PacksStates[id] = state;
        Touch();
        App.ProfileServer?.SyncPacksStates();
    }

    public UserProfile.AdState? GetCacheStateLog(UniqueId id) => PacksStates.GetValueOrDefault(id);

    private UserProfile.AdState GetPackState(PackItemData.Item item)
    {
        if (!PacksStates.TryGetValue(item.UniqueId, out var state))
            PacksStates[item.UniqueId] = state = new UserProfile.AdState();
        return state;
    }

    public readonly struct PackGroupData(UniqueId id, DateTime date)
    {
        public readonly DateTime startDate = date;
        public readonly UniqueId uniqueId = id;
    }
}
