namespace Duskroll.Battle.View.Hud;

// Power-up cards have no buttons on this overlay: what a battle tells of them is seen on the map alone.
public sealed partial class GameHud
{
    public void DeactivatePowerUpButton() { }

    public void ConfirmPowerUpActivation(int slot, bool activated, float time) { }

    public void PowerUpCardEnergyBar(short userId, UniqueId cardId, SceneObject powerUp) { }
}
