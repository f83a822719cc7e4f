
namespace Duskroll.Data;

/// <summary>The rules of the clan wars.</summary>
[RecordFolder("clans/wars")]
public sealed class ClanWarData : DataRecord, IOverridable
{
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

    /// <summary>How much each common battle that a legion won adds to its score, in percent.</summary>
    public int SyncBattleWinBonusPercentage
    {
        get => _syncBattleWinBonusPercentage.Value;
        set => _syncBattleWinBonusPercentage.Value = value;
    }

    /// <summary>The medals that staying away costs.</summary>
    public int LeavePenalty
    {
        get => _leavePenalty.Value;
        set => _leavePenalty.Value = value;
    }

    /// <summary>By rising score.</summary>
    public List<ChestReward> ChestRewards
    {
        get => _chestRewards.Value;
        set => _chestRewards.Value = value;
    }

    /// <summary>The crates of a war that reached this score: the big one for the winners, the small one for the others.</summary>
    public struct ChestReward
    {
        public long level, minScore;
        public UniqueId bigChestId, smallChestId;
    }
}
