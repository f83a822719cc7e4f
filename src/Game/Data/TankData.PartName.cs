namespace Duskroll.Data;

public sealed partial class TankData
{
    /// <summary>Stored as a number; a tank's parts are listed in another order.</summary>
    public enum PartName
    {
        Turret,
        Muzzle,
        Chassis,
        Engine,
        Track,
    }
}
