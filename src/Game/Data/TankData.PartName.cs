namespace Duskroll.Data;

public sealed partial class TankData
{
    /// <summary>Saved as a number, so the order must not change.</summary>
    public enum PartName
    {
        Turret,
        Muzzle,
        Chassis,
        Engine,
        Track,
    }
}
