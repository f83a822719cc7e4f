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

    /// <summary>What happens from now on changes no result.</summary>
    public bool IsDecided { get; private set; }

    /// <summary>Tanks are still to come. Nothing is decided before they are there.</summary>
    public bool IsFilling
    {
        get;
        internal set
        {
            field = value;
            Decide();
        }
    }

    /// <summary>Everybody seen in the match, in the order first seen.</summary>
    public IReadOnlyList<PlayerStats> PlayerList => _playersList;

    /// <summary>The deaths so far.</summary>
    public int DeathOrder { get; private set; }

    /// <summary>Begins a match that this run decides.</summary>
    public void Init()
    {
        _isServer = true;
        _playersList.Clear();
        (DeathOrder, IsDecided, IsFilling) = (0, false, false);
        _networkManager = App.NetworkManager;
        Refresh();
    }

    /// <summary>Notes a death; answers whether it decided the match.</summary>
    public bool PlayerDied(TankNetworkManager.Client client)
    {
        DeathOrder++;
        Note(client).Fall(DeathOrder);
        return Decide();
    }

    /// <summary>A bot has made room for a player, who lives in its stead.</summary>
    public void Forget(short playerId) => _playersList.RemoveAll(player => player.UserProfile.PlayerId == playerId);

    protected override void OnFrame()
    {
        if (_isServer)
            Refresh();
    }

    private bool Decide()
    {
        if (IsDecided || IsFilling || DeathOrder == 0)
            return false;
        var isOver = _networkManager.GameRules?.Mode switch
        {
            GameMode.HardcoreDeathMatch => CountAlive(GameTeam.A) == 0 || CountAlive(GameTeam.B) == 0,
            GameMode.LastManStanding => CountAlive(null) <= 1,
            _ => false,
        };
        if (!isOver)
            return false;
        ScoreTeams();
        IsDecided = true;
        Decided?.Invoke();
        return true;
    }

    private void Refresh()
    {
        foreach (var client in _networkManager.SpawnedOnServer.Values)
        {
            if (client.IsValid)
                Note(client);
        }
        ScoreTeams();
    }

    private PlayerStats Note(TankNetworkManager.Client client)
    {
        if (Find(client.PlayerId) is { } known)
        {
            known.Take(client);
            return known;
        }
        var player = new PlayerStats(client);
        _playersList.Add(player);
        return player;
    }

    /// <summary>What still burns when the others are gone takes the victory from nobody.</summary>
    private void ScoreTeams()
    {
        if (IsDecided || _networkManager.GameRules is not { Mode: GameMode.HardcoreDeathMatch })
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
