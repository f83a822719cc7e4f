using System.Text.Json.Nodes;
using Duskroll.Players.Records;
using Duskroll.Shop;

namespace Duskroll.Players;

// Purchase limits of packs. A limited pack has a cycle, which starts when the pack is first looked up. Of the packs in a group only one can
// be bought in a cycle.
public sealed partial class LocalProfile
{
    private Dictionary<UniqueId, UserProfile.AdState>? _packsStates;
    private Dictionary<int, PackGroupData>? _packGroupStates;

    /// <summary>Current cycles of limited packs. Setting them also updates <see cref="PackGroupStates"/>.</summary>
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

    /// <summary>The pack that was bought of each group, with the start of its cycle.</summary>
    public Dictionary<int, PackGroupData> PackGroupStates
    {
        get => _packGroupStates ??= [];
        set => Change(ref _packGroupStates, value);
    }

    /// <summary>Completed sets of packs whose reward the player has claimed.</summary>
    public List<UniqueId> ClaimedSets { get; set => Change(ref field, value); } = [];

    /// <summary>When the player came back after a long absence; default once he has collected the gift for it.</summary>
    public DateTime CameBack { get; set => Change(ref field, value); }

    /// <summary>The packs' states in the server's format.</summary>
    public JsonNode PacksStatesJson => Json.Write(PacksStates)!;

    /// <summary>Returns whether a pack can be bought now. Starts a new cycle when the last one has ended.</summary>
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
            // An offer that has ended can be shown again. PackItemData.HasExpired no longer knows the former cycle.
            if (state.cycleStartDate != null && item.Data.GetExpiration() < App.ServerTime)
                item.Data.ResetOffer();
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

    /// <summary>A daily pack can be bought once a day.</summary>
    public bool isPackAvailableByDaily(PackItemData.Item item) => ActivityLogs?.dailyHardPackState is not { purchasedCount: not 0 };

    /// <summary>Returns when the next cycle of a pack can start.</summary>
    public DateTime GetNextCycle(PackItemData.Item item) =>
        item.Category == PackItemData.PackCategory.DailyHardCurrency ? ActivityLogs?.dailyHardPackState?.refreshDate ?? default
        : (GetPackState(item).cycleStartDate ?? App.ServerTime) + item.Data.CycleDuration;

    /// <summary>Counts a purchase of a pack.</summary>
    public void updatePacksStates(PackItemData.Item item)
    {
        Touch();
        if (item.Data.ConditionType == ConditionType.Comeback)
            CameBack = default;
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

    /// <summary>Blocks the other packs of the group until the cycle ends.</summary>
    public void updatePackGroupState(PackItemData.Item item)
    {
        if (item.Data.GroupId > 0)
            PackGroupStates[item.Data.GroupId] = new PackGroupData(item.UniqueId, App.ServerTime);
    }

    public void deletePackGroupState(int groupId) => PackGroupStates.Remove(groupId);

    /// <summary>Returns whether the pack's limit has been reached. Unlike <see cref="isPackAvailable"/>, this doesn't start a new
    /// cycle.</summary>
    public bool HasAllOf(PackItemData pack) => pack.IsUsedUp(PacksStates, App.ServerTime);

    public int GetPackCycleCount(PackItemData.Item item) => PacksStates.GetValueOrDefault(item.UniqueId)?.cycleCount ?? 0;

    /// <summary>Stores the state of something other than a pack among the states of the packs, which are sent to the server.</summary>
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
