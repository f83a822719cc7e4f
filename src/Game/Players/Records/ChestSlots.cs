namespace Duskroll.Players.Records;

/// The player's chest slots, in order; an empty slot is null.
public sealed class ChestSlots
{
    public List<UserProfile.ChestSlot?>? chestSlots;
}
