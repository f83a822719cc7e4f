namespace Duskroll.Shop;

/// A product that is sold for real money.
public sealed class IapId
{
    public enum IapType
    {
        Consumable,
        NonConsumable,
        Subscription,
    }

    private int _expectedPriceTier;
    private IapType _type;
    private string _defaultId = "";

    public int ExpectedPriceTier => _expectedPriceTier;

    public IapType Type => _type;

    /// The product id by which the platform's billing knows it.
    public override string ToString() => _defaultId;
}
