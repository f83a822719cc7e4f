using Duskroll.Players;
using Duskroll.Services.Ads;

namespace Duskroll.Data;

/// A place in the game where the player may watch an advertisement, and what that pays.
[RecordFolder("ad-placements")]
public sealed class AdsPlacementData : PlacementData, LocalProfile.IRewards
{
    private LocalProfile.CurrencyChange _currencyReward;
    private LocalProfile.EnergyChange _energyReward;
    [NonSerialized]
    private Overrides _overrides;

    public LocalProfile.CurrencyChange CurrencyReward
    {
        get => _overrides.CurrencyReward ?? _currencyReward;
        set => _overrides.CurrencyReward = value;
    }

    public LocalProfile.EnergyChange EnergyReward
    {
        get => _overrides.EnergyReward ?? _energyReward;
        set => _overrides.EnergyReward = value;
    }

    public IEnumerable<LocalProfile.IProfileChange> Rewards
    {
        get
        {
            yield return CurrencyReward;
            yield return EnergyReward;
        }
    }

    public new struct Overrides
    {
        public LocalProfile.CurrencyChange? CurrencyReward;
        public LocalProfile.EnergyChange? EnergyReward;
    }
}
