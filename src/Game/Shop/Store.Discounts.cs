namespace Duskroll.Shop;

public sealed partial class Store
{
    public interface IDiscount
    {
        int Apply(int price);

        bool Matches(IBuyable buyable);
    }
}
