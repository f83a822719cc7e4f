using System.Diagnostics.CodeAnalysis;
using Duskroll.Career;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Players.Records;
using Duskroll.Tracking;

namespace Duskroll.Players;

// The rank follows the score and the level the battles; each that is passed gives its rewards once.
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
            this.PassRanks(former, Rank);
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
            this.PassLevels(former, PlayerLevel);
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

    /// <summary>The rank's place from 1.</summary>
    public int RankIndex => Data.Ranks.IndexOf(Rank) + 1;

    public bool UnlockedPowerUps => HasLevelOf(Data.PowerUpUnlockLevel);

    public bool UnlockedCustoms => HasLevelOf(Data.CustomUnlockLevel);

    public bool UnlockedAmmo => HasLevelOf(Data.AmmoUnlockLevel);

    /// <summary>Paint that was won early waits for its level.</summary>
    public bool CanUse(UserProfile.InventoryItem item) =>
        UnlockedCustoms || item.type == UserProfile.InventoryItem.ConsumableType.UnlimitedEnergy;

    /// <summary>VIP players may go everywhere.</summary>
    public bool IsPlayerLevelUnlocked(PlayerLevelData.IUnlockable? levelLock) =>
        HasVip || levelLock?.UnlockedLevel is not { } level || PlayerLevel >= level;

    /// <summary>A party goes where its lowest level may go.</summary>
    [Unused]
    public bool IsPartyLevelUnlocked(PlayerLevelData.IUnlockable? levelLock) => FindTooNew(levelLock) == null;

    /// <summary>Whose level keeps the party away from there. Members who may go everywhere don't count.</summary>
    public FriendlyBattleParty.Party.Member? FindTooNew(PlayerLevelData.IUnlockable? levelLock) =>
        levelLock?.UnlockedLevel is { } level
            ? CurrentParty?.members?.Find(member =>
                !member.isAllMapsUnlocked && !((Data.PlayerLevels.Get(member.levelId) ?? Data.PlayerLevels[^1]) >= level))
            : null;

    private bool HasLevelOf(PlayerLevelData? level) => PlayerLevel.Level >= (level?.Level ?? 0);
}
