/*
 * Numbers four kinds by their order, from Hard as 0 to Ammo as 3.
 */
namespace Duskroll.Events;

public enum DoubleActivityType
{
    Hard,
    Soft,
    Chest,
    Ammo,
}
