using Duskroll.Battle.Sim;
using Duskroll.Battle.Sim.Pickups;
using Duskroll.Battle.Sim.PowerUps;
using Duskroll.Data;

namespace Duskroll.Battle.Net;

// Participants of a match on its authority. Those without a tank aren't valid and don't count.
public sealed partial class TankNetworkManager
{
    private MatchPickups _pickups = new();

    public int Count => SpawnedOnServer.Values.Count(client => client.IsValid);

    public int BotsCount => ValidBots.Count();

    public int PlayersCount => ValidPlayers.Count();

    /// <summary>Includes bots without a tank.</summary>
    public bool HasBots => SpawnedOnServer.Values.Any(client => client.IsBot);

    [Unused]
    public bool HasPlayers => SpawnedOnServer.Values.Any(client => client.IsPlayer);

    /// <summary>True when players fill the match. Bots don't count, since they make room.</summary>
    public bool ServerFull => PlayersCount >= MaxCount;

    public int MaxTeamCount => MaxCount / 2;

    public IEnumerable<Client> ValidBots => SpawnedOnServer.Values.Where(client => client is { IsValid: true, IsBot: true });

    public IEnumerable<Client> ValidPlayers => SpawnedOnServer.Values.Where(client => client is { IsValid: true, IsPlayer: true });

    public IEnumerable<TankController> ValidBotControllers => ValidBots.Select(bot => bot.TankController!);

    [Unused]
    public IEnumerable<TankController> ValidPlayerControllers => ValidPlayers.Select(player => player.TankController!);

    /// <summary>Collectable items, parachute drops first.</summary>
    public IReadOnlyList<Item> GetAllSpawnedItems() => _pickups.List();

    /// <summary>Plays a card for a tank, only on the authority. Returns null when it has no effect.</summary>
    public PowerUp? UsePowerUp(PowerUpCardData card, TankController tank, Vector3 position)
    {
        Log.Info($"Player {tank.UserId} plays {card.Name}");
        return Utils.FindTypeTag<InGamePowerUpCardController>()?.InitPowerUp(card, tank, position);
    }

    public PowerUp? UsePowerUp(PowerUpCardData card, TankController tank) => UsePowerUp(card, tank, tank.Object.Position);

    /// <summary>Protects a tank that has just respawned.</summary>
    public void ActivateRespawnShield(TankController tank)
    {
        if (!OfflineMode && Content.RespawnShield is { } shield)
            UsePowerUp(shield, tank, Vector3.Zero);
    }
}
