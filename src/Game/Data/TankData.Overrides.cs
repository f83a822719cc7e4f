using Duskroll.Events;
using Duskroll.Shop;

namespace Duskroll.Data;

/// What the server's configuration may change.
public sealed partial class TankData
{
    public int Tier
    {
        get => _overrides.Tier ?? _tier;
        set => _overrides.Tier = value;
    }

    public Store.BuyableInfo BaseStoreInfo
    {
        get => _overrides.BaseStoreInfo ?? _storeInfo;
        set => _overrides.BaseStoreInfo = value;
    }

    /// The rank that unlocks the tank. Once the server has set it, even to none, the built-in one no longer counts.
    public RankData? UnlockedRank
    {
        get => _overrides.UnlockedRankOverriden ? _overrides.UnlockedRank : _unlockedRank;
        set => (_overrides.UnlockedRank, _overrides.UnlockedRankOverriden) = (value, true);
    }

    public bool RequiresMilitaryToken
    {
        get => _overrides.RequiresMilitaryToken ?? _requiresMilitaryToken;
        set => _overrides.RequiresMilitaryToken = value;
    }

    /// The military tokens that the tank costs without any discount.
    public int OriginalRequireMilitaryNumber => _overrides.RequireMilitaryNumber ?? _requireMilitaryNumber;

    /// The attributes before upgrades and customs.
    public Attributes BaseAttributes
    {
        get => _overrides.BaseAttributes ?? _baseAttributes;
        set => _overrides.BaseAttributes = value;
    }

    /// The medals that it takes to unlock the tank.
    public List<MedalData> MedalsRequirements
    {
        get => _overrides.MedalsRequirements ?? _medalRequirements;
        set => _overrides.MedalsRequirements = value;
    }

    public bool RequiresPremium
    {
        get => _overrides.RequiresPremium ?? _requiresPremium;
        set => _overrides.RequiresPremium = value;
    }

    public bool New
    {
        get => _overrides.New ?? _new;
        set => _overrides.New = value;
    }

    public string StartTime
    {
        get => _overrides.StartTime ?? _startTime;
        set => _overrides.StartTime = value;
    }

    /// The rating shown in tank lists.
    public int Power
    {
        get => _overrides.Power ?? _power;
        set => _overrides.Power = value;
    }

    /// Whether the tank's own record calls it new.
    public bool IsNew
    {
        get => _new;
        set => _new = value;
    }

    public struct Overrides
    {
        public int? Tier;
        public Store.BuyableInfo? BaseStoreInfo;
        public RankData? UnlockedRank;
        public bool? RequiresMilitaryToken;
        public int? RequireMilitaryNumber;
        public bool UnlockedRankOverriden;
        public Attributes? BaseAttributes;
        public List<MedalData>? MedalsRequirements;
        public bool? RequiresPremium;
        public bool? New;
        public string? StartTime;
        public int? Power;
    }
}
