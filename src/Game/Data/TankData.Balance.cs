using System.Diagnostics.CodeAnalysis;
using Duskroll.Career;
using Duskroll.Core.Clocks;
using Duskroll.Events;
using Duskroll.Shop;

namespace Duskroll.Data;

/// <summary>What the server's configuration may change.</summary>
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

    /// <summary>The rank that unlocks the tank. Once the server has set it, even to none, the built-in one no longer counts.</summary>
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

    /// <summary>The military tokens that the tank costs without any discount.</summary>
    public int OriginalRequireMilitaryNumber => _requireMilitaryNumber.Value;

    /// <summary>The attributes before upgrades and customs.</summary>
    public Attributes BaseAttributes
    {
        get => _baseAttributes.Value;
        set => _baseAttributes.Value = value;
    }

    /// <summary>The medals that it takes to unlock the tank.</summary>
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

    /// <summary>What comes later is neither shown nor sold yet.</summary>
    public bool IsReleased => !(ServerDate.Parse(StartTime) > App.ServerTime);

    /// <summary>The rating shown in tank lists.</summary>
    public int Power
    {
        get => _power.Value;
        set => _power.Value = value;
    }

    /// <summary>Whether the tank's own record calls it new.</summary>
    public bool IsNew
    {
        get => _new.BuiltIn;
        set => _new.BuiltIn = value;
    }
}
