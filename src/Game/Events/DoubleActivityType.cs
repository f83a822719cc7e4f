namespace Duskroll.Events;

/// What a double activity doubles.
public enum DoubleActivityType
{
    Hard,
    Soft,
    Chest,
    Ammo,
}
