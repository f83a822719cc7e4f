/*
 * Gives a circular area to the team with more living tanks inside, and points for holding it.
 * InitServer or InitClient must run first, as OnPhysicsStep does nothing without a manager;
 * InitClient also builds the ground mark and light column, and takes the server's role when
 * offline. Each physics step recounts the tanks and sets ScoringTeam, whose setter restarts the
 * timer and repaints on a change. The authority then scores whenever the timer reaches a second.
 */
using Duskroll.Battle.Sim;
using Duskroll.Core.Helpers;
using Duskroll.Data;
using Duskroll.Engine.Drawing;

namespace Duskroll.Battle.Net.Modes;

/// <summary>The capture area in conquest mode. Every process determines the owner itself; only the authority scores.</summary>
public sealed class ConquestController : Component, IConquestController
{
    private const float SecondsForPoint = 1;

    private readonly List<ConquestTank> _spawnedControllers = [];
    private TankNetworkManager? _networkManager;
    private GroundMark? _areaFxRenderer;
    private LightColumn? _beacon;
    private float _radius;
    private GameTeam _localPlayerTeam = GameTeam.None;
    private int _teamA;
    private int _teamB;
    private bool _isServer;
    private float _scoreTimer;

    /// <summary>The team that holds the area, or None. The score's timer restarts with each change.</summary>
    public GameTeam ScoringTeam
    {
        get;
        set
        {
            // The owner is set in every physics step; without this check the timer would restart
            // each time and never reach a second.
            if (value == field)
                return;
            (field, _scoreTimer) = (value, 0);
            Paint();
        }
    } = GameTeam.None;

    public void InitServer(TankNetworkManager manager) => Init(manager, isServer: true);

    public void InitClient(TankNetworkManager manager)
    {
        Init(manager, isServer: manager.OfflineMode);
        // The mark needs _radius, which Init has just read from the map.
        Object.AddChild((_areaFxRenderer = new GroundMark(_radius)).Object);
        Object.AddChild((_beacon = new LightColumn { Height = 60, Width = 3 }).Object);
        Paint();
    }

    /// <summary>
    /// A tank exactly on the edge counts as inside, a dead one never does.
    /// </summary>
    public bool IsInsideArea(TankController? tank) =>
        tank.Exists() && tank.IsAlive && Vector3.Distance(tank.Object.Position, Object.Position) <= _radius;

    /// <summary>Difference between the tanks of this team and the other inside the area.</summary>
    public int CountLead(GameTeam team) => team == GameTeam.A ? _teamA - _teamB : _teamB - _teamA;

    /// <summary>A random point inside the area, away from its edge.</summary>
    public Vector3 RandomPoint()
    {
        // With a radius of 10, the point is drawn from a circle of radius 7.
        var way = Host.Random.InsideCircle(0.7f * _radius);
        return new Vector3(Object.Position.X + way.X, 0, Object.Position.Z + way.Y);
    }

    protected override void OnPhysicsStep()
    {
        if (_networkManager == null)
            return;
        CountTanks();
        // A tie leaves the area without an owner, also at 0 to 0: 2 against 2 gives None, 2
        // against 1 gives the larger team.
        ScoringTeam = _teamA == _teamB ? GameTeam.None : _teamA > _teamB ? GameTeam.A : GameTeam.B;
        // The timer comes last in the condition, so it doesn't advance on clients or while nobody
        // holds the area.
        if (!_isServer || ScoringTeam == GameTeam.None || (_scoreTimer += Clock.PhysicsDelta) < SecondsForPoint)
            return;
        _scoreTimer = 0;
        _networkManager.UpdateServerTeamScore(GameMode.Conquest, ScoringTeam, 1);
        // Uses the Inside values that CountTanks stored in this same step, so players are rewarded
        // by the same count that chose the owner.
        foreach (var tank in _spawnedControllers)
        {
            if (tank.Inside && tank.Controller.Team == ScoringTeam)
                tank.Controller.UserProfile!.Stats.Score++;
        }
    }

    private void Init(TankNetworkManager manager, bool isServer)
    {
        (_networkManager, _isServer) = (manager, isServer);
        if (Utils.FindTypeTag<MapInfo>() is not { } map)
            return;
        _radius = map.ConquestRadius;
        // The map's position is two-dimensional; its Y becomes Z in the world, at height 0.
        Object.Position = new Vector3(map.ConquestPosition.X, 0, map.ConquestPosition.Y);
    }

    private void CountTanks()
    {
        _spawnedControllers.Clear();
        (_teamA, _teamB) = (0, 0);
        // The authority counts the tanks of its valid clients, other processes those spawned
        // locally.
        if (_isServer)
        {
            foreach (var client in _networkManager!.SpawnedOnServer.Values)
            {
                if (client.IsValid)
                    Count(client.TankController!);
            }
            return;
        }
        foreach (var tank in _networkManager!.SpawnedOnClient)
        {
            if (tank.Exists())
                Count(tank);
        }
    }

    private void Count(TankController tank)
    {
        var inside = IsInsideArea(tank);
        _spawnedControllers.Add(new ConquestTank(tank, inside));
        _teamA += inside && tank.Team == GameTeam.A ? 1 : 0;
        _teamB += inside && tank.Team == GameTeam.B ? 1 : 0;
        if (!tank.IsLocalPlayer)
            return;
        // The beam of light shows the way and is hidden once the player is inside.
        _beacon?.Active = !inside;
        if (_localPlayerTeam == tank.Team)
            return;
        // The area's colour depends on the local player's team, so it is repainted when that
        // becomes known or changes.
        _localPlayerTeam = tank.Team;
        Paint();
    }

    private void Paint()
    {
        if (_areaFxRenderer == null || _beacon == null)
            return;
        // If team A holds the area, players of A see Allies and players of B see Enemys.
        var color = ScoringTeam == GameTeam.None ? TeamsColor.Normal
            : ScoringTeam == _localPlayerTeam ? TeamsColor.Allies
            : TeamsColor.Enemys;
        (_areaFxRenderer.Color, _beacon.Color) = (color, color.Fade(0.7f));
    }

    private readonly record struct ConquestTank(TankController Controller, bool Inside);
}
