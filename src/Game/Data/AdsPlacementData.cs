using Duskroll.Players;
using Duskroll.Services.Ads;

namespace Duskroll.Data;

/// <summary>A place in the game where the player may watch an advertisement, and what that pays.</summary>
[RecordFolder("ad-placements")]
public sealed class AdsPlacementData : PlacementData, LocalProfile.IRewards
{
    private Tunable<LocalProfile.CurrencyChange> _currencyReward;
    private Tunable<LocalProfile.EnergyChange> _energyReward;
    private bool _doublesBattle;

    /// <summary>It counts the last battle once more. Its reward is a price then.</summary>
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
