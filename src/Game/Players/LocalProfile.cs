namespace Duskroll.Players;

/// The signed-in player: all that the server keeps for the account, mirrored between its replies.
public sealed partial class LocalProfile
{
    /// The highest tier among the owned tanks.
    public int MaxTankTier => 1;
}
