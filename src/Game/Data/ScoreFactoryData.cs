/*
 * Offers a change of battle score as a claimable item: GetClaimables makes an Item that keeps a
 * reference to this factory and takes its Score from there.
 */
using Duskroll.Players;
using Duskroll.Shop;

namespace Duskroll.Data;

/// <summary>Grants battle score.</summary>
public sealed class ScoreFactoryData : ClaimableFactoryData, IItemData<ScoreFactoryData, ScoreFactoryData.Item>, IOverridable
{
    private Tunable<LocalProfile.ScoreChange> _scoreChange;

    public LocalProfile.ScoreChange ScoreChange
    {
        get => _scoreChange.Value;
        set => _scoreChange.Value = value;
    }

    public Item CreateItem() => new(this);

    /// <summary>
    /// Each enumeration creates a new item, since the iterator runs anew.
    /// </summary>
    public override IEnumerable<Store.IClaimable> GetClaimables()
    {
        yield return CreateItem();
    }

    /// <summary>Reads its values from the factory on access, so that overrides apply.</summary>
    public sealed class Item(ScoreFactoryData data) : IDataItem<ScoreFactoryData, Item>, Store.IClaimable, LocalProfile.IScoreChange
    {
        public ScoreFactoryData Data { get; } = data;

        public int Score => Data.ScoreChange.Score;
    }
}
