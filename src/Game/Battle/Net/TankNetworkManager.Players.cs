using Duskroll.Battle.Sim;
using Duskroll.Battle.Sim.Pickups;
using Duskroll.Battle.Sim.PowerUps;
using Duskroll.Data;

namespace Duskroll.Battle.Net;

// Who takes part in a match that this run decides. Only those whose tank is there are valid, and counted.
public sealed partial class TankNetworkManager
{
    private readonly MatchPickups _pickups = new();

    public int Count => SpawnedOnServer.Values.Count(client => client.IsValid);

    public int BotsCount => ValidBots.Count();

    public int PlayersCount => ValidPlayers.Count();

    /// <summary>Also true for a bot whose tank is gone.</summary>
    public bool HasBots => SpawnedOnServer.Values.Any(client => client.IsBot);

    [Unused]
    public bool HasPlayers => SpawnedOnServer.Values.Any(client => client.IsPlayer);

    /// <summary>Bots make room for players: they don't count here.</summary>
    public bool ServerFull => PlayersCount >= MaxCount;

    public int MaxTeamCount => MaxCount / 2;

    public IEnumerable<Client> ValidBots => SpawnedOnServer.Values.Where(client => client is { IsValid: true, IsBot: true });

    public IEnumerable<Client> ValidPlayers => SpawnedOnServer.Values.Where(client => client is { IsValid: true, IsPlayer: true });

    public IEnumerable<TankController> ValidBotControllers => ValidBots.Select(bot => bot.TankController!);

    [Unused]
    public IEnumerable<TankController> ValidPlayerControllers => ValidPlayers.Select(player => player.TankController!);

    /// <summary>What there is to collect, first what parachutes bring.</summary>
    public IReadOnlyList<Item> GetAllSpawnedItems() => _pickups.List();

    /// <summary>Plays a card for a tank, on the side that decides. Nothing comes of it outside a battle.</summary>
    public PowerUp? UsePowerUp(PowerUpCardData card, TankController tank, Vector3 position)
    {
        Log.Info($"{tank.UserProfile?.Nickname} plays {card.Name}");
        return Utils.FindTypeTag<InGamePowerUpCardController>()?.InitPowerUp(card, tank, position);
    }

    public PowerUp? UsePowerUp(PowerUpCardData card, TankController tank) => UsePowerUp(card, tank, tank.Object.Position);

    /// <summary>Nobody is shot in the moment in which he comes back.</summary>
    public void ActivateRespawnShield(TankController tank)
    {
        if (!OfflineMode && Content.RespawnShield is { } shield)
            UsePowerUp(shield, tank, Vector3.Zero);
    }
}
