namespace Duskroll.Events;

/// <summary>What a double activity doubles.</summary>
public enum DoubleActivityType
{
    Hard,
    Soft,
    Chest,
    Ammo,
}
