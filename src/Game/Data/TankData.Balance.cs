using System.Diagnostics.CodeAnalysis;
using Duskroll.Core.Clocks;
using Duskroll.Events;
using Duskroll.Shop;

namespace Duskroll.Data;

/// What the server's configuration may change.
public sealed partial class TankData
{
    public int Tier
    {
        get => _tier.Value;
        set => _tier.Value = value;
    }

    public Store.BuyableInfo BaseStoreInfo
    {
        get => _storeInfo.Value;
        set => _storeInfo.Value = value;
    }

    /// The rank that unlocks the tank. Once the server has set it, even to none, the built-in one no longer counts.
    public RankData? UnlockedRank
    {
        get => _unlockedRank.Value;
        set => _unlockedRank.Replace(value);
    }

    public bool RequiresMilitaryToken
    {
        get => _requiresMilitaryToken.Value;
        set => _requiresMilitaryToken.Value = value;
    }

    /// The military tokens that the tank costs without any discount.
    public int OriginalRequireMilitaryNumber => _requireMilitaryNumber.Value;

    /// The attributes before upgrades and customs.
    public Attributes BaseAttributes
    {
        get => _baseAttributes.Value;
        set => _baseAttributes.Value = value;
    }

    /// The medals that it takes to unlock the tank.
    [AllowNull]
    public List<MedalData> MedalsRequirements
    {
        get => _medalRequirements.Value;
        set => _medalRequirements.Value = value;
    }

    public bool RequiresPremium
    {
        get => _requiresPremium.Value;
        set => _requiresPremium.Value = value;
    }

    public bool New
    {
        get => _new.Value;
        set => _new.Value = value;
    }

    public string StartTime
    {
        get => _startTime.Value;
        set => _startTime.Value = value;
    }

    /// What comes later is neither shown nor sold yet.
    public bool IsReleased => !(ServerDate.Parse(StartTime) > App.ServerTime);

    /// The rating shown in tank lists.
    public int Power
    {
        get => _power.Value;
        set => _power.Value = value;
    }

    /// Whether the tank's own record calls it new.
    public bool IsNew
    {
        get => _new.BuiltIn;
        set => _new.BuiltIn = value;
    }
}
