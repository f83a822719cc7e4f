namespace Duskroll.Data;

public sealed partial class TankData
{
    /// Stored as a number; a tank's parts are listed in another order.
    public enum PartName
    {
        Turret,
        Muzzle,
        Chassis,
        Engine,
        Track,
    }
}
