using Duskroll.Data;

namespace Duskroll.Battle.Net;

/// <summary>Knows who still lives where a life is all one has, and when that decides the match.</summary>
public sealed partial class PlayerStatsController : Component
{
    private readonly List<PlayerStats> _playersList = [];
    private TankNetworkManager _networkManager = null!;
    private bool _isServer;

    /// <summary>Nobody is left to fight: the match may end.</summary>
    public event Action? Decided;

    /// <summary>Everybody seen in the match, in the order first seen. Who left alive still counts as living.</summary>
    public IReadOnlyList<PlayerStats> PlayerList => _playersList;

    /// <summary>The deaths so far.</summary>
    public int DeathOrder { get; private set; }

    /// <summary>Begins a match that this run decides.</summary>
    public void Init()
    {
        _isServer = true;
        _playersList.Clear();
        DeathOrder = 0;
        _networkManager = App.NetworkManager;
        Refresh();
    }

    public void PlayerDied(TankNetworkManager.Client client)
    {
        DeathOrder++;
        if (Find(client.PlayerId) is { } player)
            player.DeathOrder = DeathOrder;
        var isOver = _networkManager.GameRules?.Mode switch
        {
            GameMode.HardcoreDeathMatch => CountAlive(client.UserProfile.Team) == 0,
            GameMode.LastManStanding => CountAlive(null) == 1,
            _ => false,
        };
        if (isOver)
            Decided?.Invoke();
    }

    public bool HasDied(short playerId) => Find(playerId) is { IsAlive: false };

    protected override void OnFrame()
    {
        if (_isServer)
            Refresh();
    }

    private void Refresh()
    {
        foreach (var client in _networkManager.SpawnedOnServer.Values)
        {
            if (!client.IsValid)
                continue;
            if (Find(client.PlayerId) is { } player)
                player.Take(client);
            else
                _playersList.Add(new PlayerStats(client));
        }
        if (_networkManager.GameRules is not { Mode: GameMode.HardcoreDeathMatch })
            return;
        ScoreAlive(GameTeam.A);
        ScoreAlive(GameTeam.B);
    }

    /// <summary>A team's score is the number of its living.</summary>
    private void ScoreAlive(GameTeam team) => _networkManager.UpdateServerTeamScore(
        GameMode.HardcoreDeathMatch, team, CountAlive(team) - _networkManager.TeamScores.GetValueOrDefault(team));

    private int CountAlive(GameTeam? team)
    {
        var count = 0;
        foreach (var player in _playersList)
        {
            if (player.IsAlive && (team == null || player.UserProfile.Team == team))
                count++;
        }
        return count;
    }

    private PlayerStats? Find(short playerId)
    {
        foreach (var player in _playersList)
        {
            if (player.UserProfile.PlayerId == playerId)
                return player;
        }
        return null;
    }
}
