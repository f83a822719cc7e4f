namespace Duskroll.Data;

/// <summary>Bonus on war rewards for a clan's position in the ranking.</summary>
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

    /// <summary>The bonus as a fraction: 0.25 is 25% more.</summary>
    public float Amount
    {
        get => _amount.Value;
        set => _amount.Value = value;
    }
}
