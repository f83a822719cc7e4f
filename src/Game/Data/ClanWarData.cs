namespace Duskroll.Data;

/// <summary>Rules for clan wars.</summary>
[RecordFolder("clans/wars")]
public sealed class ClanWarData : DataRecord, IOverridable
{
    /// <summary>Maximum number of players of each clan in a joint battle.</summary>
    public const int MaxPlayersPerTeam = 4;

    /// <summary>A joint battle that begins later than this before the war's end would end after it, and not count.</summary>
    public static readonly TimeSpan TimeForBattle = TimeSpan.FromMinutes(5);

    private Tunable<int> _syncBattleMinPlayersPerTeam;
    private Tunable<int> _syncBattleMaxBattles;
    private Tunable<int> _syncBattleWinBonusPercentage;
    private Tunable<int> _leavePenalty;
    private Tunable<List<ChestReward>> _chestRewards = new([]);

    public int SyncBattleMinPlayersPerTeam
    {
        get => _syncBattleMinPlayersPerTeam.Value;
        set => _syncBattleMinPlayersPerTeam.Value = value;
    }

    public int SyncBattleMaxBattles
    {
        get => _syncBattleMaxBattles.Value;
        set => _syncBattleMaxBattles.Value = value;
    }

    /// <summary>Bonus on the clan's score for each joint battle won, in percent.</summary>
    public int SyncBattleWinBonusPercentage
    {
        get => _syncBattleWinBonusPercentage.Value;
        set => _syncBattleWinBonusPercentage.Value = value;
    }

    /// <summary>Medals that a clan loses for not taking part.</summary>
    public int LeavePenalty
    {
        get => _leavePenalty.Value;
        set => _leavePenalty.Value = value;
    }

    /// <summary>Sorted by score.</summary>
    public List<ChestReward> ChestRewards
    {
        get => _chestRewards.Value;
        set => _chestRewards.Value = value;
    }

    /// <summary>Crates for a war with at least this score: a small one each for more than a third and more than two thirds of both
    /// clans' score, the big one for more than half.</summary>
    public struct ChestReward
    {
        public long level, minScore;
        public UniqueId bigChestId, smallChestId;
    }
}
