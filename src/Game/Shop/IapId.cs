using Duskroll.Data;
using Duskroll.Engine.Platform;

namespace Duskroll.Shop;

/// <summary>An in-app product.</summary>
[RecordFolder("products")]
public sealed class IapId : DataRecord
{
    /// <summary>Dollar prices of the tiers from 51 on, each plus one cent.</summary>
    private static readonly int[] _tierPrices =
    [
        55, 60, 65, 70, 75, 80, 85, 90, 95, 100, 110, 120, 125, 130, 140, 150, 160, 170, 175, 180, 190, 200, 210, 220, 230, 240, 250, 300,
        350, 400, 450, 500, 600, 700, 800, 900, 1000,
    ];

    private int _expectedPriceTier;
    private IapType _type;
    private string _defaultId = "";
    private List<PlatformId> _platformIds = [];

    public enum IapType
    {
        Consumable,
        NonConsumable,
        Subscription,
    }

    public int ExpectedPriceTier => _expectedPriceTier;

    public IapType Type => _type;

    public decimal ExpectedPriceDollars => TierToDollars(ExpectedPriceTier);

    public static decimal TierToDollars(int tier) => tier switch
    {
        < 1 => 0,
        <= 50 => tier,
        _ => _tierPrices[Math.Min(tier - 51, _tierPrices.Length - 1)],
    } - (tier < 1 ? 0 : 0.01m);

    /// <summary>Returns the product's id on this platform.</summary>
    public override string ToString()
    {
        foreach (var own in _platformIds)
        {
            if (own.Platform == Device.Platform)
                return own.Id;
        }
        return _defaultId;
    }

    /// <summary>A product id for a platform that doesn't use the default one.</summary>
    public struct PlatformId(string platform, string id)
    {
        private string _platform = platform;
        private string _id = id;

        public readonly string Platform => _platform;

        public readonly string Id => _id;
    }
}
