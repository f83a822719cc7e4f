using System.Diagnostics.CodeAnalysis;
using Duskroll.Career;
using Duskroll.Core.Clocks;
using Duskroll.Events;
using Duskroll.Shop;

namespace Duskroll.Data;

/// <summary>Values that the server's configuration may override.</summary>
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

    /// <summary>The rank that unlocks the tank. The server can override it with null.</summary>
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

    /// <summary>Price in military tokens, without discounts.</summary>
    public int OriginalRequireMilitaryNumber => _requireMilitaryNumber.Value;

    /// <summary>Attributes without upgrades, pattern and decal.</summary>
    public Attributes BaseAttributes
    {
        get => _baseAttributes.Value;
        set => _baseAttributes.Value = value;
    }

    /// <summary>Medals required to buy the tank.</summary>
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

    [Unused]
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

    /// <summary>Tanks that aren't released yet are neither shown nor sold.</summary>
    public bool IsReleased => !(ServerDate.Parse(StartTime) > App.ServerTime);

    /// <summary>Rating in lists of tanks.</summary>
    public int Power
    {
        get => _power.Value;
        set => _power.Value = value;
    }

    /// <summary>The built-in value, without the server's override.</summary>
    public bool IsNew
    {
        get => _new.BuiltIn;
        set => _new.BuiltIn = value;
    }
}
