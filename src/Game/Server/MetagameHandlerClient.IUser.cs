/*
 * Exposes the player's ids, balances and equipped tank through getters only, so code that holds
 * this interface can read them but not set them.
 */
namespace Duskroll.Server;

public sealed partial class MetagameHandlerClient
{
    /// <summary>The signed-in player, in whose name requests are sent.</summary>
    public interface IUser
    {
        UniqueId Id { get; }

        UniqueId ClanId { get; }

        UniqueId PublicId { get; }

        int SoftCurrency { get; }

        int HardCurrency { get; }

        int TechPoints { get; }

        int Energy { get; }

        UniqueId EquippedTankId { get; }

        int EquippedTankTechPoints { get; }
    }
}
