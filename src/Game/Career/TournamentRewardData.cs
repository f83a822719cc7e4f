using Duskroll.Data;

namespace Duskroll.Career;

/// <summary>Reward for a range of places in the weekly league; ranges may overlap. Windows rely on the order: gold medal, three amounts of
/// gold, silver and bronze medal.</summary>
[RecordFolder("tournament-rewards")]
public sealed class TournamentRewardData : DataRecord, IUniquelyIdentified, ITitled, IOverridable
{
    private string _title = "";
    private UniqueId _uniqueId;
    private Tunable<int> _fromPosition;
    private Tunable<int> _toPosition;
    private Tunable<MedalData?> _medal;
    private Tunable<int> _HCReward;

    public string Title => _title;

    public UniqueId UniqueId => _uniqueId;

    public int FromPosition
    {
        get => _fromPosition.Value;
        set => _fromPosition.Value = value;
    }

    /// <summary>Inclusive.</summary>
    public int ToPosition
    {
        get => _toPosition.Value;
        set => _toPosition.Value = value;
    }

    public MedalData? Medal
    {
        get => _medal.Value;
        set => _medal.Value = value;
    }

    public int HCReward
    {
        get => _HCReward.Value;
        set => _HCReward.Value = value;
    }

    public bool IsFor(int position) => position >= FromPosition && position <= ToPosition;
}
