using System.Diagnostics.CodeAnalysis;
using Duskroll.Career;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Players.Records;
using Duskroll.Tracking;

namespace Duskroll.Players;

// Rank and level. The score determines the rank, the number of battles the level; each one passed is rewarded once.
public sealed partial class LocalProfile
{
    private const int LastReportedLevel = 10;

    public event Action? RankChanged;

    public event Action? PlayerLevelChanged;

    public event Action? BattleStatsChanged;

    [AllowNull]
    public override RankData Rank
    {
        set
        {
            var former = Rank;
            base.Rank = value;
            if (Rank == former)
                return;
            this.GrantRankRewards(former, Rank);
            if (RankChanged == null)
                return;
            RankChanged();
            Analytics.StayInCurrentRankDays(Data.Ranks.IndexOf(former));
        }
    }

    [AllowNull]
    public override PlayerLevelData PlayerLevel
    {
        set
        {
            if (value == null)
                return;
            var former = PlayerLevel;
            base.PlayerLevel = value;
            if (PlayerLevel == former)
                return;
            this.GrantLevelRewards(former, PlayerLevel);
            if (PlayerLevelChanged == null)
                return;
            PlayerLevelChanged();
            if (PlayerLevel.Level <= LastReportedLevel)
                Analytics.PlayerUpgradeToLevel(PlayerLevel.Level);
            Analytics.StayInCurrentLevelDays(former.Level);
        }
    }

    public override BattleStats Stats
    {
        set
        {
            var former = Stats;
            if (value == former)
                return;
            if (value.Score != former.Score)
                Rank = Data.Ranks.GetByScore(value.Score);
            if (value.Battles != former.Battles)
                PlayerLevel = Data.PlayerLevels.GetByBattles(value.Battles);
            base.Stats = value;
            BattleStatsChanged?.Invoke();
        }
    }

    /// <summary>Index of the rank, from 1.</summary>
    public int RankIndex => Data.Ranks.IndexOf(Rank) + 1;

    public bool UnlockedPowerUps => HasLevelOf(Data.PowerUpUnlockLevel);

    public bool UnlockedCustoms => HasLevelOf(Data.CustomUnlockLevel);

    public bool UnlockedAmmo => HasLevelOf(Data.AmmoUnlockLevel);

    /// <summary>Patterns and decals can't be used before their level is reached.</summary>
    public bool CanUse(UserProfile.InventoryItem item) =>
        UnlockedCustoms || item.type == UserProfile.InventoryItem.ConsumableType.UnlimitedEnergy;

    /// <summary>VIP players can use everything.</summary>
    public bool IsPlayerLevelUnlocked(PlayerLevelData.IUnlockable? levelLock) =>
        HasVip || levelLock?.UnlockedLevel is not { } level || PlayerLevel >= level;

    /// <summary>True when every member of the party has reached the level.</summary>
    [Unused]
    public bool IsPartyLevelUnlocked(PlayerLevelData.IUnlockable? levelLock) => FindLockedMember(levelLock) == null;

    /// <summary>Finds a party member who hasn't reached the level. Ignores members who have all maps unlocked.</summary>
    public FriendlyBattleParty.Party.Member? FindLockedMember(PlayerLevelData.IUnlockable? levelLock) =>
        levelLock?.UnlockedLevel is { } level
            ? CurrentParty?.members?.Find(member =>
                !member.isAllMapsUnlocked && !((Data.PlayerLevels.Get(member.levelId) ?? Data.PlayerLevels[^1]) >= level))
            : null;

    private bool HasLevelOf(PlayerLevelData? level) => PlayerLevel.Level >= (level?.Level ?? 0);
}
