using Duskroll.Data;

namespace Duskroll.Garage.Windows;

/// <summary>Turns the garage camera to the best view of a part.</summary>
public sealed class UpgradeCamera(GarageCamera garageCamera) : Component
{
    private TankData.PartName? _currentUpgradeType;

    /// <summary>Turns to a part. Does nothing for the current one, so that the player's own angle is kept.</summary>
    public void SetPartView(TankData.PartName partName)
    {
        if (_currentUpgradeType == partName)
            return;
        _currentUpgradeType = partName;
        var (yaw, pitch) = partName switch
        {
            TankData.PartName.Muzzle => (218f, 7f),
            TankData.PartName.Turret => (238f, 9f),
            TankData.PartName.Chassis => (228f, 5f),
            TankData.PartName.Engine => (318f, 14f),
            _ => (254f, 4f),
        };
        garageCamera.LookFrom(yaw, pitch);
    }

    public void ReturnFocusToGarage()
    {
        _currentUpgradeType = null;
        garageCamera.LookFromFront();
    }
}
