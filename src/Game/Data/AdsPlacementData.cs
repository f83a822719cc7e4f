using Duskroll.Players;
using Duskroll.Services.Ads;

namespace Duskroll.Data;

/// <summary>A place in the game that offers an ad, with its reward.</summary>
[RecordFolder("ad-placements")]
public sealed class AdsPlacementData : PlacementData, LocalProfile.IRewards
{
    private Tunable<LocalProfile.CurrencyChange> _currencyReward;
    private Tunable<LocalProfile.EnergyChange> _energyReward;
    private bool _doublesBattle;

    /// <summary>True when the placement counts the last battle again. Its currency reward is then a price.</summary>
    public bool DoublesBattle => _doublesBattle;

    public LocalProfile.CurrencyChange CurrencyReward
    {
        get => _currencyReward.Value;
        set => _currencyReward.Value = value;
    }

    public LocalProfile.EnergyChange EnergyReward
    {
        get => _energyReward.Value;
        set => _energyReward.Value = value;
    }

    public IEnumerable<LocalProfile.IProfileChange> Rewards
    {
        get
        {
            yield return CurrencyReward;
            yield return EnergyReward;
        }
    }
}
