
namespace Duskroll.Data;

/// <summary>By how much a legion's place among all legions raises what it wins in a war.</summary>
[RecordFolder("clans/war-ranks")]
public sealed class ClanWarRankRewardData : DataRecord, IUniquelyIdentified, IOverridable
{
    private UniqueId _uniqueId;
    private Tunable<int> _from;
    private Tunable<int> _to;
    private Tunable<float> _amount;

    public UniqueId UniqueId => _uniqueId;

    public int From
    {
        get => _from.Value;
        set => _from.Value = value;
    }

    public int To
    {
        get => _to.Value;
        set => _to.Value = value;
    }

    /// <summary>0.25 is a quarter more.</summary>
    public float Amount
    {
        get => _amount.Value;
        set => _amount.Value = value;
    }
}
