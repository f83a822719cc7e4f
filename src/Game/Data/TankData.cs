namespace Duskroll.Data;

/// The definition of one tank model.
public sealed partial class TankData
{
    /// Seconds that a gun of this rate needs for so many shells.
    public static float RpmToReloadTime(float rpm, float shells) => 60 / rpm * shells;
}
