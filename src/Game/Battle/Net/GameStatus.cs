using System.Collections;
using Duskroll.Battle.Net.Messages;
using Duskroll.Data;
using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Net;

/// <summary>Replicates a match's clock, score table and team scores from the authority to all clients. Every battle has one.</summary>
public sealed class GameStatus : NetworkComponent
{
    /// <summary>Seconds by which a state may be late before a client counts the next second itself.</summary>
    private const float MaxDelay = 0.1f;

    private readonly List<PlayerScore> _scores = [];
    private readonly List<PlayerStatsController.PlayerStats> _players = [];
    private readonly NetworkMessageList<PlayerScore> _networkScores = new();
    private TankNetworkManager _networkManager = null!;
    private bool _counting;
    private bool _isTimeKnown;
    private int _gameTime;
    private int _sentTime = -1;
    private int _shownTime = -1;
    private float _floatTime;
    private int _waitTime;
    private int _totalTime;

    /// <summary>On a client, the physics time at which it counts the next second itself.</summary>
    private double _nextSecond;

    public override int Channel => BattleMessages.StateChannel;

    /// <summary>The state is sent whenever the clock shows another second. A fixed interval would drift and skip some.</summary>
    public override float SendInterval => 0;

    /// <summary>Seconds left, including the wait before the match. Only the authority can set it.</summary>
    public int GameTime
    {
        get => _gameTime;
        set
        {
            if (Decides)
                SetTime(value);
        }
    }

    /// <summary>Seconds since the wait before the match began.</summary>
    [Unused]
    public float CurrentTime => _totalTime - _floatTime;

    private bool Decides => new BattleRole(this, _networkManager.OfflineMode).Decides;

    /// <summary>True once the wait is over.</summary>
    [Unused]
    public bool IsGameRolling() => CurrentTime > _waitTime;

    public void SetupGame(GameRulesInfo gameRules)
    {
        ApplyRules(gameRules);
        _counting = true;
    }

    /// <summary>Resets the clock for the next match and stops it.</summary>
    public void ResetStatus(GameRulesInfo gameRules)
    {
        _counting = false;
        ApplyRules(gameRules);
        _networkManager.GameHud.UpdateGameTime(_gameTime);
    }

    /// <summary>Updates the HUD of an offline match, where no network messages arrive.</summary>
    public void SimulateNetwork() => StartRoutine(UpdateHud());

    /// <summary>Ends the match now or after a delay in seconds. Only on the authority.</summary>
    public void EndGame(int delay)
    {
        if (!Decides)
            return;
        SetTime(Math.Max(delay, 0));
        if (delay > 0)
            return;
        _counting = false;
        var finalScores = new NetworkMessageList<PlayerScore>();
        ListScores(finalScores);
        // Includes changes since the HUD's last update.
        UpdateScores(finalScores);
        _networkManager.NotifyBattleFinished(finalScores);
    }

    public void UpdateScores(NetworkMessageList<PlayerScore> scores) => _networkManager.GameHud.UpdateScores([.. scores]);

    public override bool WriteState(NetworkWriter writer, bool initial)
    {
        writer.Write(_gameTime);
        writer.Write(_waitTime);
        writer.Write(_totalTime);
        ListScores(_networkScores);
        _networkScores.Serialize(writer);
        writer.Write(_networkManager.TeamScores.GetValueOrDefault(GameTeam.A));
        writer.Write(_networkManager.TeamScores.GetValueOrDefault(GameTeam.B));
        return true;
    }

    /// <summary>The initial state only sets the clock; the HUD gets the scores with the first change.</summary>
    public override void ReadState(NetworkReader reader, bool initial)
    {
        var hud = _networkManager.GameHud;
        _gameTime = reader.ReadInt32();
        _waitTime = reader.ReadInt32();
        _totalTime = reader.ReadInt32();
        _isTimeKnown = true;
        _nextSecond = Clock.PhysicsTime + 1 + MaxDelay;
        if (initial)
        {
            hud.ShowGameTime();
            return;
        }
        if (Decides)
            ShowTime();
        _networkScores.Deserialize(reader);
        if (_networkScores.Count > 0)
            hud.UpdateScores(_networkScores);
        var (teamA, teamB) = (reader.ReadInt32(), reader.ReadInt32());
        _networkManager.TeamScores[GameTeam.A] = teamA;
        _networkManager.TeamScores[GameTeam.B] = teamB;
        hud.UpdateTeamsScore(teamA, teamB);
    }

    protected override void OnCreated()
    {
        _networkManager = App.NetworkManager;
        _networkManager.StopRegisteringInputs = true;
    }

    protected override void OnClientStart() => _networkManager.GameHud.ShowGameTime();

    protected override void OnPhysicsStep()
    {
        if (IsClient && _isTimeKnown)
            FollowTime();
        _networkManager.StopRegisteringInputs = !_isTimeKnown || _gameTime > _totalTime - _waitTime;
        if (!Decides)
            return;
        if (_counting)
        {
            _floatTime -= Clock.PhysicsDelta;
            _gameTime = (int)MathF.Floor(_floatTime);
            if (_gameTime < 0)
                EndGame(0);
        }
        if (_gameTime == _sentTime)
            return;
        _sentTime = _gameTime;
        MarkDirty();
    }

    /// <summary>Keeps a client's clock running when a state is lost: otherwise the player would start a second late. After a gap in the
    /// connection, only the newest of the delayed states is shown.</summary>
    private void FollowTime()
    {
        if (_gameTime > 0 && Clock.PhysicsTime >= _nextSecond)
        {
            _nextSecond++;
            _gameTime--;
        }
        _floatTime = _gameTime;
        ShowTime();
    }

    private void ShowTime()
    {
        if (_gameTime == _shownTime)
            return;
        _shownTime = _gameTime;
        _networkManager.GameHud.UpdateGameTime(_gameTime);
    }

    private void ApplyRules(GameRulesInfo gameRules)
    {
        _waitTime = gameRules.WaitTimeSeconds;
        _totalTime = gameRules.TimeSeconds + gameRules.WaitTimeSeconds;
        SetTime(_totalTime);
    }

    private void SetTime(int seconds)
    {
        _floatTime = _gameTime = seconds;
        _isTimeKnown = true;
    }

    private IEnumerator UpdateHud()
    {
        var (state, reader, shown) = (new NetworkWriter(256), new NetworkReader(), _gameTime);
        var second = Wait.While(() => _counting && _gameTime == shown);
        while (_counting)
        {
            shown = _gameTime;
            state.Clear();
            WriteState(state, initial: false);
            reader.Reset(state.Memory);
            ReadState(reader, initial: false);
            yield return second;
        }
    }

    private void ListScores(NetworkMessageList<PlayerScore> list)
    {
        RebuildScores();
        list.Clear();
        foreach (var score in _scores)
            list.Add(score);
    }

    private void RebuildScores()
    {
        if (_networkManager.GameRules is not { } rules)
            return;
        if (rules.CanRespawn)
        {
            _scores.Clear();
            foreach (var client in _networkManager.SpawnedOnServer.Values)
            {
                // Players who have left are skipped; their wrecks may still exist.
                if (client is { IsValid: true, HasLeft: false })
                    _scores.Add(new PlayerScore(client.UserProfile));
            }
            _scores.Sort(CompareByScore);
        }
        else if (_networkManager.StatsController is { } controller)
        {
            _players.Clear();
            _players.AddRange(controller.PlayerList);
            _players.Sort(CompareByLife);
            _scores.Clear();
            foreach (var player in _players)
                _scores.Add(new PlayerScore(player.UserProfile));
        }
    }

    private static int CompareByScore(PlayerScore a, PlayerScore b) =>
        (b.Score, b.Kills, a.Deaths, a.PlayerId).CompareTo((a.Score, a.Kills, b.Deaths, b.PlayerId));

    /// <summary>For modes without respawn: survivors first, then by time of death, the latest first.</summary>
    private static int CompareByLife(PlayerStatsController.PlayerStats a, PlayerStatsController.PlayerStats b)
    {
        var (one, other) = (a.UserProfile, b.UserProfile);
        return (b.IsAlive, b.DeathOrder, other.Stats.Score, other.Stats.Kills, one.PlayerId)
            .CompareTo((a.IsAlive, a.DeathOrder, one.Stats.Score, one.Stats.Kills, other.PlayerId));
    }
}
