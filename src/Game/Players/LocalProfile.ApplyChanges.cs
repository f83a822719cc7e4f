using Duskroll.Events;
using Duskroll.Shop;
using Duskroll.Tracking;

namespace Duskroll.Players;

public sealed partial class LocalProfile
{
    /// <summary>Raised before the date moves when VIP time comes to a player who never had any.</summary>
    public event Action? ChangeToNewVip;

    public void ApplyChanges(IEnumerable<IProfileChange> changes)
    {
        foreach (var change in changes)
            ApplyChange(change);
    }

    /// <summary>Applies every kind of change that the value is, each once and in this order.</summary>
    public void ApplyChange(IProfileChange change)
    {
        if (change is IEnergyChange energy)
            ApplyEnergyChange(energy);
        if (change is ICurrencyChange currency)
            ApplyCurrencyChange(currency);
        if (change is ITechPointsChange techPoints)
            ApplyTechPointsChange(techPoints);
        if (change is IVipChange vip)
            ApplyVipChange(vip);
        if (change is IVipPointsChange vipPoints)
            ApplyVipPointsChange(vipPoints);
        if (change is IScoreChange score)
            ApplyScoreChange(score);
        if (change is IFreeEnergyChange freeEnergy)
            ApplyFreeEnergyChange(freeEnergy);
        if (change is INicknameChange nickname)
            ApplyNicknameChange(nickname);
        if (change is IMilitaryChange military)
            ApplyMilitaryTokenChange(military);
    }

    public void ApplyEnergyChange(IEnergyChange change)
    {
        if (change.MaxOut)
            Energy = UserMaxEnergy;
        Energy += change.Energy;
    }

    /// <summary>What an activity pack brings may count more than once.</summary>
    public void ApplyCurrencyChange(ICurrencyChange change)
    {
        var counted = Store.CurrentRates.Count(change);
        SoftCurrency += counted.SoftCurrency;
        HardCurrency += counted.HardCurrency;
    }

    public void ApplyTechPointsChange(ITechPointsChange change) => TechPoints += change.TechPoints;

    /// <summary>Running VIP time is extended; lapsed time starts anew.</summary>
    public void ApplyVipChange(IVipChange change)
    {
        if (!HasBeenVip)
            ChangeToNewVip?.Invoke();
        VipEndingDate = (HasVip ? VipEndingDate : App.ServerTime) + change.Duration;
    }

    public void ApplyVipPointsChange(IVipPointsChange change)
    {
        var points = VipPoints + change.VipPoints;
        VipLevel = Data.VipLevels.GetByVipPoints(points);
        VipPoints = points;
        Analytics.VipPoinsVariation(change.VipPoints, points);
    }

    /// <summary>The rank follows the score.</summary>
    public void ApplyScoreChange(IScoreChange change) => Stats = Stats with { Score = Stats.Score + change.Score };

    /// <summary>The new time takes the place of what was left.</summary>
    public void ApplyFreeEnergyChange(IFreeEnergyChange change) => FreeEnergyEndingDate = App.ServerTime + change.Duration;

    /// <summary>One change of the nickname, whatever amount the value names.</summary>
    public void ApplyNicknameChange(INicknameChange change) => AvaiableNicknameChanges++;

    public void ApplyMilitaryTokenChange(IMilitaryChange change) => MilitaryToken += change.MilitaryToken;

    /// <summary>What points of a tank are worth for any tank.</summary>
    public int ConvertToGlobalTechPoints(int techPoints) => ConvertToGlobalTechPoints(techPoints, Data.GlobalTechPointsRewardMultiplier);

    public static int ConvertToGlobalTechPoints(int techPoints, float multiplier) => (int)MathF.Ceiling(techPoints * multiplier);
}
