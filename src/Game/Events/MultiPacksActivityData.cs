using Duskroll.Career;
using Duskroll.Data;
using Duskroll.Players.Records;
using Duskroll.Shop;

namespace Duskroll.Events;

/// <summary>A set of packs sold separately, mostly the parts of a tank, with a reward for buying all of them.</summary>
public sealed partial class MultiPacksActivityData : Metagame.ActivityData, RankData.IUnlockable
{
    public bool Enable { get; set; }

    /// <summary>Id of the activity, and the key under which the player's start time is saved.</summary>
    public UniqueId Id { get; private set; }

    public List<PackItemData?> Packs { get; private set; } = [];

    public Email.Annex? Rewards { get; private set; }

    /// <summary>Players who own this tank are excluded.</summary>
    public TankData? ExcludeTank { get; private set; }

    public RankData? NeedRank { get; private set; }

    /// <summary>Time that each player has for the set.</summary>
    public TimeSpan ExpirationTime { get; private set; }

    public RankData? UnlockedRank => NeedRank;

    public void Create(Metagame.MultiPacksActivity record)
    {
        var data = GameData.Current;
        (startDate, endDate) = (record.startDate, record.endDate);
        Enable = record.enable;
        Id = record.id;
        Packs = [.. (record.packs ?? []).Select(data.Packs.Get)];
        Rewards = record.rewards;
        ExcludeTank = data.Tanks.Get(record.excludeTankId);
        NeedRank = data.Ranks.Requirement(record.unlockedRank);
        ExpirationTime = TimeSpan.FromHours(record.expirationHours);
    }
}
