using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Shop;

namespace Duskroll.Players;

/// <summary>Who gains things: the player of a game, or the owner of an account on the server. <see cref="Gains"/> says for both what a gain
/// brings; here is how it gets to the things that each of them keeps.</summary>
public interface IOwner : IParticipant
{
    GameData Data { get; }

    /// <summary>How often the contents count of the pack that he is getting now.</summary>
    PackRates Rates { get; }

    bool HasTokenShop { get; }

    int SoftCurrency { get; set; }

    int HardCurrency { get; set; }

    int TechPoints { get; set; }

    /// <summary>Those of the tank that he has chosen.</summary>
    int TankTechPoints { get; set; }

    int MilitaryToken { get; set; }

    int LuckyTickets { get; set; }

    int NicknameChanges { get; set; }

    /// <summary>It may be more than the tank holds.</summary>
    int ExtraEnergy { get; set; }

    int MaxEnergy { get; }

    DateTime FreeEnergyEndingDate { get; set; }

    DateTime VipEndingDate { get; set; }

    /// <summary>The account's level follows them at once, the game's with the next profile.</summary>
    int VipPoints { get; set; }

    /// <summary>The VIP level follows.</summary>
    void AddVipPoints(int points);

    /// <summary>The rank follows.</summary>
    void AddScore(int score);

    void AddMedal(MedalData medal);

    void AddCards(UniqueId id, int amount);

    void AddAmmo(UniqueId id, int amount);

    void AddTokens(UniqueId id, int amount);

    /// <summary>A tank that he has already is no gain.</summary>
    void AddTank(TankData.Item tank);

    /// <summary>Of a tank that he has.</summary>
    void RaiseParts(TankData.FactoryInfo info);

    void AddCoupon(Store.IExpirableCoupon coupon);

    /// <summary>Patterns, decals and free fuel wait on the server until he uses them.</summary>
    void Keep(IReadOnlyList<UniqueId> things);

    /// <summary>All that is in a pack which he hasn't bought.</summary>
    void Grant(PackItemData pack);
}
