namespace Duskroll.Players.Records;

/// <summary>The player's chest slots, in order; an empty slot is null.</summary>
public sealed class ChestSlots
{
    public List<UserProfile.ChestSlot?>? chestSlots;
}
