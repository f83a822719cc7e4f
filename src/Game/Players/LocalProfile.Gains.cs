/*
 * Lets code that hands out rewards work on the profile through IOwner. Most members only forward
 * to the profile's own properties or look up a definition by id and pass its item to AddItem,
 * which ignores unknown ids and amounts below 1. Tanks, packs and VIP time have steps of their own
 * because they raise events.
 */
using Duskroll.Crates;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Shop;
using Duskroll.Tracking;

namespace Duskroll.Players;

// Implements IOwner for the game.
public sealed partial class LocalProfile : IOwner
{
    /// <summary>Raised before the first VIP time of a player is set.</summary>
    public event Action? ChangeToNewVip;

    GameData IOwner.Data => GameData.Current;

    PackRates IOwner.Rates => Store.CurrentRates;

    bool IOwner.HasTokenShop => App.IntegralShopManager is { IsUnlcokActive: true };

    /// <summary>
    /// Without an equipped tank, setting this does nothing.
    /// </summary>
    int IOwner.TankTechPoints { get => EquippedTankTechPoints; set => EquippedTank?.TechPoints = value; }

    int IOwner.GetAmount(Garage.Inventory.IItem item) => Inventory.GetAmount(item);

    int IOwner.LuckyTickets { get => luckyTicket; set => luckyTicket = value; }

    int IOwner.NicknameChanges { get => AvaiableNicknameChanges; set => AvaiableNicknameChanges = value; }

    DateTime IOwner.VipEndingDate
    {
        get => VipEndingDate;
        set
        {
            // Raised before the assignment, so subscribers still read the former date.
            if (!HasBeenVip)
                ChangeToNewVip?.Invoke();
            VipEndingDate = value;
        }
    }

    public void AddVipPoints(int points)
    {
        // VipPoints doesn't include the new points yet. With 90 points and 20 more, the level is
        // that of 110; after the next line this sum would count the 20 twice.
        VipLevel = Data.VipLevels.GetByVipPoints(VipPoints + points);
        VipPoints += points;
        Analytics.VipPoinsVariation(points, VipPoints);
    }

    public void AddScore(int score) => Stats = Stats with { Score = Stats.Score + score };

    void IOwner.AddMedal(MedalData medal) => AddMedal(medal.UniqueId);

    void IOwner.AddCards(UniqueId id, int amount) => AddItem(Data.PowerUpCards.Get(id)?.CreateItem(), amount);

    void IOwner.AddAmmo(UniqueId id, int amount) => AddItem(Data.Ammo.Get(id)?.CreateItem(), amount);

    void IOwner.AddTokens(UniqueId id, int amount) => AddItem(Data.TankTokenDatas.Get(id)?.CreateItem(), amount);

    void IOwner.AddTank(TankData.Item tank)
    {
        // Only a tank that the inventory accepted is announced.
        if (Inventory.Add(tank, false))
            TankPurchased?.Invoke();
    }

    /// <summary>
    /// The ids aren't used; the inventory is requested from the server instead.
    /// </summary>
    void IOwner.AddConsumables(IReadOnlyList<UniqueId> things) => App.ProfileServer?.GetInventory();

    void IOwner.Grant(PackItemData pack) => Claim(pack.CreatePackItem());

    /// <summary>Converts a tank's own tech points to points for any tank.</summary>
    public int ConvertToGlobalTechPoints(int techPoints) => ConvertToGlobalTechPoints(techPoints, Data.GlobalTechPointsRewardMultiplier);

    /// <summary>
    /// Rounds up, so 5 points at a factor of 0.5 give 3.
    /// </summary>
    public static int ConvertToGlobalTechPoints(int techPoints, float multiplier) => (int)MathF.Ceiling(techPoints * multiplier);

    private void AddItem(Garage.Inventory.IItem? item, int amount)
    {
        if (item != null && amount > 0)
            Inventory.Add(item, amount, false);
    }
}
