using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Shop;

namespace Duskroll.Players;

/// <summary>An account that <see cref="Gains"/> can be applied to: the profile in the game, or the account on the server.</summary>
public interface IOwner : IParticipant
{
    GameData Data { get; }

    /// <summary>Multipliers for the contents of the pack that is being added.</summary>
    PackRates Rates { get; }

    bool HasTokenShop { get; }

    int SoftCurrency { get; set; }

    int HardCurrency { get; set; }

    int TechPoints { get; set; }

    /// <summary>Points of the equipped tank.</summary>
    int TankTechPoints { get; set; }

    int MilitaryToken { get; set; }

    int LuckyTickets { get; set; }

    int NicknameChanges { get; set; }

    /// <summary>Energy that may exceed the maximum.</summary>
    int ExtraEnergy { get; set; }

    int MaxEnergy { get; }

    DateTime FreeEnergyEndingDate { get; set; }

    DateTime VipEndingDate { get; set; }

    /// <summary>On the server, setting it updates the VIP level at once; in the game, the level follows with the next profile.</summary>
    int VipPoints { get; set; }

    /// <summary>Adds points and updates the VIP level.</summary>
    void AddVipPoints(int points);

    /// <summary>Adds score and updates the rank.</summary>
    void AddScore(int score);

    void AddMedal(MedalData medal);

    void AddCards(UniqueId id, int amount);

    void AddAmmo(UniqueId id, int amount);

    void AddTokens(UniqueId id, int amount);

    /// <summary>Does nothing when the player has the tank already.</summary>
    void AddTank(TankData.Item tank);

    /// <summary>Upgrades the parts of an owned tank.</summary>
    void RaiseParts(TankData.FactoryInfo info);

    void AddCoupon(Store.IExpirableCoupon coupon);

    /// <summary>Number of these items that the player has, of those with a limit.</summary>
    int GetAmount(Inventory.IItem item);

    /// <summary>Adds patterns, decals and free fuel to the inventory on the server, for later use.</summary>
    void AddConsumables(IReadOnlyList<UniqueId> things);

    /// <summary>Adds a pack's contents as a gift.</summary>
    void Grant(PackItemData pack);
}
