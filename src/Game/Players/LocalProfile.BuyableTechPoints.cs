/*
 * Presents the profile's tech points, plus those of the tank when a tech tree upgrade is bought,
 * to the store as one balance that writes straight through to both.
 */
using Duskroll.Data;
using Duskroll.Shop;

namespace Duskroll.Players;

public sealed partial class LocalProfile
{
    public Store.ITechPoints GetTechPoints(Store.IBuyable buyable) => new BuyableTechPoints(this, buyable);

    /// <summary>Tech points available for one purchase. Nodes of a tank's tech tree use the tank's own points first.</summary>
    public readonly struct BuyableTechPoints(LocalProfile profile, Store.IBuyable buyable) : Store.ITechPoints
    {
        private readonly LocalProfile _profile = profile;
        private readonly Store.IBuyable _buyable = buyable;

        public int TechPoints
        {
            get => _profile.TechPoints + (Tank?.TechPoints ?? 0);
            set
            {
                var spent = TechPoints - value;
                // Equal values pass and change nothing.
                if (spent < 0)
                    throw new ArgumentOutOfRangeException(nameof(value), "This setter doesn't support increasing values");
                if (Tank is { } tank)
                {
                    // With 30 on the tank and 100 on the profile, setting 130 to 80 spends 50: 30
                    // here, the other 20 below.
                    var fromTank = Math.Min(spent, tank.TechPoints);
                    tank.TechPoints -= fromTank;
                    spent -= fromTank;
                }
                _profile.TechPoints -= spent;
            }
        }

        private TankData.Item? Tank => (_buyable as TankData.Item.BuyableTechTreeUpgrade)?.Tank;
    }
}
