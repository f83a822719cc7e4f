using Duskroll.Data;

namespace Duskroll.Garage.Windows;

/// <summary>Turns the garage's camera to the side from which a part of the tank is seen best.</summary>
public sealed class UpgradeCamera(GarageCamera garageCamera) : Component
{
    private TankData.PartName? _currentUpgradeType;

    /// <summary>Looks at a part; one that is looked at already stays as the player has turned it.</summary>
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
