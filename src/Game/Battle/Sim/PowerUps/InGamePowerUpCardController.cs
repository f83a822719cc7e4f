/*
 * Turns a played card into a running effect: makes the card's object, places it in the scene,
 * activates its controller and spawns it for the clients.
 */
using Duskroll.Battle.Net;
using Duskroll.Data;
using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Sim.PowerUps;

/// <summary>Creates the effects of played cards and assigns their ids.</summary>
public sealed class InGamePowerUpCardController : Component
{
    private short _id;

    /// <summary>Plays a card at a position.</summary>
    public PowerUp InitPowerUp(PowerUpCardData powerUpCard, TankController tankController, Vector3 position)
    {
        var powerUp = new PowerUp
        {
            Time = powerUpCard.GetTime(tankController.Effects.PowerUpTimeModifier.Current),
            CardData = powerUpCard,
            Caster = tankController,
            CastPosition = position,
        };
        // A card without an object still gives a result, with a null Controller.
        if (powerUpCard.ToSpawn?.Make() is not { } made)
            return powerUp;
        made.Position = position;
        Host.Scenes.Current.Add(made);
        powerUp.Controller = made.Get<PowerUpControllerBase>();
        // Comes before the spawn, so that the caster, card and id are set when clients receive the
        // object.
        powerUp.Controller?.Activate(powerUp, _id);
        unchecked
        {
            // Wraps from 32767 to -32768.
            _id++;
        }
        if (made.Get<NetworkObject>() is { } item)
            App.NetworkManager.Server?.Spawn(item);
        return powerUp;
    }
}
