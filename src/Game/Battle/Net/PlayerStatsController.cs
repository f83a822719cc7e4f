using Duskroll.Data;

namespace Duskroll.Battle.Net;

/// <summary>Tracks survivors in modes without respawn, and detects when the match is decided.</summary>
public sealed partial class PlayerStatsController : Component
{
    private readonly List<PlayerStats> _playersList = [];
    private TankNetworkManager _networkManager = null!;
    private bool _isServer;

    /// <summary>Raised when one side or player is left.</summary>
    public event Action? Decided;

    /// <summary>True once the match is decided; scores are final then.</summary>
    public bool IsDecided { get; private set; }

    /// <summary>True while bots still fill the match, which can't be decided before.</summary>
    public bool IsFilling
    {
        get;
        internal set
        {
            field = value;
            CheckDecided();
        }
    }

    /// <summary>All participants so far, in order of their appearance.</summary>
    public IReadOnlyList<PlayerStats> PlayerList => _playersList;

    /// <summary>Number of deaths so far.</summary>
    public int DeathOrder { get; private set; }

    /// <summary>Starts tracking; only on the authority.</summary>
    public void Init()
    {
        _isServer = true;
        _playersList.Clear();
        (DeathOrder, IsDecided, IsFilling) = (0, false, false);
        _networkManager = App.NetworkManager;
        Refresh();
    }

    /// <summary>Records a death; returns true when it decided the match.</summary>
    public bool PlayerDied(TankNetworkManager.Client client)
    {
        DeathOrder++;
        GetOrAdd(client).MarkDead(DeathOrder);
        return CheckDecided();
    }

    /// <summary>Removes a bot that a player has replaced.</summary>
    public void Remove(short playerId) => _playersList.RemoveAll(player => player.UserProfile.PlayerId == playerId);

    protected override void OnFrame()
    {
        if (_isServer)
            Refresh();
    }

    private bool CheckDecided()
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
                GetOrAdd(client);
        }
        ScoreTeams();
    }

    private PlayerStats GetOrAdd(TankNetworkManager.Client client)
    {
        if (Find(client.PlayerId) is { } known)
        {
            known.Update(client);
            return known;
        }
        var player = new PlayerStats(client);
        _playersList.Add(player);
        return player;
    }

    /// <summary>Scores are frozen once the match is decided: wrecks that burn on don't change the result.</summary>
    private void ScoreTeams()
    {
        if (IsDecided || _networkManager.GameRules is not { Mode: GameMode.HardcoreDeathMatch })
            return;
        ScoreAlive(GameTeam.A);
        ScoreAlive(GameTeam.B);
    }

    /// <summary>A team's score is its number of survivors.</summary>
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
