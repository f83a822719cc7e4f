using Duskroll.Data;

namespace Duskroll.Shop;

/// <summary>A coupon that replaces packs by cheaper ones.</summary>
[RecordFolder("coupons/discount")]
public sealed class PackCouponData : DiscountCouponData
{
    private IapId? _iapId;
    private LocalizationKey? _getIt;
    private Tunable<List<UUID>> _couponerizingMap = new([]);

    public IapId? IapId => _iapId;

    /// <summary>Describes the coupon when the price is unknown.</summary>
    public LocalizationKey? GetIt => _getIt;

    public List<UUID> CouponerizingMap
    {
        get => _couponerizingMap.Value;
        set => _couponerizingMap.Value = value;
    }

    /// <summary>The first pack that the coupon makes cheaper and that can be bought on this device; null when there is none.</summary>
    public PackItemData? Reduced
    {
        get
        {
            foreach (var pair in CouponerizingMap)
            {
                if (App.Packs.Get(pair.value)?.CreatePackItem() is { } copy && App.Store.GetSellingCurrency(copy) != Store.Currency.Unknown)
                    return App.Packs.Get(pair.key);
            }
            return null;
        }
    }

    public override string Title => Reduced is { } pack ? Texts.ForLess.GetLocalized(pack.OriginalTitle) : base.Title;

    /// <summary>The reduced price if it is known, otherwise a description.</summary>
    public override string Discount => App.Store.GetPrice(IapId) is { Length: > 0 } price ? price : TextOf(GetIt);

    public override DiscountCouponData.Item CreateItem() => new Item(this);

    /// <summary>The id of a pack and of the one that replaces it.</summary>
    public struct UUID(UniqueId key, UniqueId value)
    {
        public UniqueId key = key;
        public UniqueId value = value;
    }

    public new sealed class Item(PackCouponData data) : DiscountCouponData.Item(data)
    {
        public new PackCouponData Data { get; } = data;

        public override bool Couponfy(Store.IBuyable original, out Store.IBuyable? discounted)
        {
            discounted = null;
            if (original is not PackItemData.Item pack
                || Data.CouponerizingMap.FindIndex(pair => pair.key == pack.UniqueId) is var at && at < 0)
                return false;
            discounted = App.Packs.Get(Data.CouponerizingMap[at].value)?.CreateDiscountItem(pack, true);
            return discounted != null;
        }
    }
}
