/*
 * Runs capture the flag for the authority and for clients. On the authority, Activate creates a
 * flag for each team, and FlagInObjective turns a carrier's arrival into points. On a client,
 * ActivateClient only marks the role; OnFrame then waits for the local player and both bases,
 * finds the flags in the scene and subscribes to their events. Those handlers update the HUD and,
 * for the local player, show accolades and send analytics.
 */
using Duskroll.Battle.Sim;
using Duskroll.Core.Helpers;
using Duskroll.Data;
using Duskroll.Engine.Drawing;
using Duskroll.Tracking;

namespace Duskroll.Battle.Net.Modes;

/// <summary>Rules of capture the flag. Creates the flags and scores captures on the authority; shows their events to the local player on
/// clients.</summary>
public sealed class CaptureTheFlagController : Component, ICaptureTheFlagController
{
    private const float BaseRadius = 5;

    private readonly GroundMark _effectsTeamA = new(BaseRadius);
    private readonly GroundMark _effectsTeamB = new(BaseRadius);
    /// <summary>
    /// The flags this client has subscribed to; with two that still exist, OnFrame has nothing left
    /// to do.
    /// </summary>
    private readonly List<FlagController> _followed = [];
    private TankNetworkManager _networkManager = null!;
    private MapInfo? _map;
    private bool _isClient;

    public FlagController? FlagA { get; private set; }

    public FlagController? FlagB { get; private set; }

    public Vector3 SpawnAPosition => SpawnA?.Position ?? default;

    public Vector3 SpawnBPosition => SpawnB?.Position ?? default;

    /// <summary>
    /// Uses the base's position until the flag is known, as on a client before OnFrame has found
    /// it.
    /// </summary>
    public Vector3 FlagAPosition => FlagA?.Object.Position ?? SpawnAPosition;

    public Vector3 FlagBPosition => FlagB?.Object.Position ?? SpawnBPosition;

    /// <summary>
    /// A failed search isn't cached, so the map is looked up again at each access until it is
    /// found.
    /// </summary>
    private SceneObject? SpawnA => (_map ??= Utils.FindTypeTag<MapInfo>())?.FlagBaseA;

    private SceneObject? SpawnB => (_map ??= Utils.FindTypeTag<MapInfo>())?.FlagBaseB;

    /// <summary>Starts the mode on the authority.</summary>
    public void Activate()
    {
        // Each flag's objective is the other team's base: flag A is scored at base B.
        FlagA = Make(GameTeam.A, SpawnA, SpawnB);
        FlagB = Make(GameTeam.B, SpawnB, SpawnA);
    }

    /// <summary>Starts the mode on a client.</summary>
    public void ActivateClient() => _isClient = true;

    public FlagController? FlagOf(GameTeam team) => team == GameTeam.A ? FlagA : FlagB;

    public void FlagStolen(TankController tank)
    {
        // Passes the thief's team, whereas FlagDropped and FlagCaptured pass the team of the flag.
        _networkManager.GameHud.FlagStolen(tank.Team);
        NotifyLocalPlayer(tank, ScoresMath.StealFlag, nameof(FlagStolen));
    }

    public void FlagRecovered(TankController? tank)
    {
        // Without a tank there is nobody to credit, so the HUD isn't told either.
        if (tank == null)
            return;
        _networkManager.GameHud.FlagReturned(tank.Team, false);
        NotifyLocalPlayer(tank, ScoresMath.RecoverFlag, nameof(FlagRecovered));
    }

    public void FlagDropped(FlagController flag) => _networkManager.GameHud.FlagDropped(flag.Team);

    public void FlagCaptured(FlagController flag, TankController tank)
    {
        _networkManager.GameHud.FlagReturned(flag.Team, true);
        NotifyLocalPlayer(tank, ScoresMath.CaptureFlag, nameof(FlagCaptured));
    }

    /// <summary>Scores a capture if the carrier's own flag is at its base; otherwise the carrier waits.</summary>
    public void FlagInObjective(FlagController flag)
    {
        if (flag.CapturedBy is not { } carrier || FlagOf(carrier.Team) is not { } own)
            return;
        if (own.State != FlagController.FlagState.InSpawn)
        {
            // The tip concerns only the carrier, so other players' screens stay unchanged.
            if (carrier.IsLocalPlayer)
                _networkManager.GameHud.RecoverFlagTipState(true);
            return;
        }
        // Clients get here too, through the flag's event, but only the deciding process may change
        // scores.
        if (!new BattleRole(flag, _networkManager.OfflineMode).Decides)
            return;
        // The team gains 1 point, while the carrier's own score grows by ScoresMath.CaptureFlag.
        _networkManager.UpdateServerTeamScore(GameMode.CaptureTheFlag, carrier.Team, 1);
        carrier.UserProfile!.Stats.Score += ScoresMath.CaptureFlag;
        flag.FlagCaptured();
    }

    protected override void OnCreated()
    {
        _networkManager = App.NetworkManager;
        Object.AddChild(_effectsTeamA.Object);
        Object.AddChild(_effectsTeamB.Object);
    }

    protected override void OnFrame()
    {
        // The flags are new objects after a reconnection.
        if (!_isClient || (_followed.Count == 2 && _followed.TrueForAll(static flag => flag.Exists()))
            || _networkManager.LocalController is not { } player || SpawnA == null || SpawnB == null)
            return;
        // Starting over forgets flags that no longer exist. If fewer than two are found now, the
        // next frame searches again.
        _followed.Clear();
        foreach (var flag in Host.Scenes.FindAll<FlagController>())
            Follow(flag);
        _effectsTeamA.Object.Position = SpawnAPosition;
        _effectsTeamB.Object.Position = SpawnBPosition;
        // Colours depend on the viewer: for a player of team B, base A is painted as Enemys and
        // base B as Allies.
        _effectsTeamA.Color = player.Team == GameTeam.A ? TeamsColor.Allies : TeamsColor.Enemys;
        _effectsTeamB.Color = player.Team == GameTeam.B ? TeamsColor.Allies : TeamsColor.Enemys;
    }

    private FlagController? Make(GameTeam team, SceneObject? spawn, SceneObject? objective)
    {
        if (spawn == null || objective == null)
        {
            Log.Error($"The map has no base for the flag of team {team}");
            return null;
        }
        var flag = new FlagController();
        Host.Scenes.Current.Add(flag);
        flag.SetUp(team, spawn, objective);
        flag.EventFlagInObjective += FlagInObjective;
        // The flag is set up and has its template id before Spawn hands it to the server. Where
        // Server is null, it stays a local object.
        flag.Network.TemplateId = FlagController.TemplateId;
        _networkManager.Server?.Spawn(flag.Network);
        return flag;
    }

    private void Follow(FlagController flag)
    {
        // A flag takes its team's place only if that is free or its former flag no longer exists;
        // a second flag beside a living one is ignored.
        if (flag.Team == GameTeam.A && (!FlagA.Exists() || FlagA == flag))
            FlagA = flag;
        else if (flag.Team == GameTeam.B && (!FlagB.Exists() || FlagB == flag))
            FlagB = flag;
        else
            return;
        _followed.Add(flag);
        // Removing a handler that isn't there does nothing, so removing before adding keeps each
        // one subscribed once, even if Follow meets the same flag again or Make has already
        // subscribed in this process.
        flag.EventFlagInObjective -= FlagInObjective;
        flag.EventFlagInObjective += FlagInObjective;
        flag.EventStolen -= FlagStolen;
        flag.EventStolen += FlagStolen;
        flag.EventCaptured -= FlagCaptured;
        flag.EventCaptured += FlagCaptured;
        flag.EventRecovered -= FlagRecovered;
        flag.EventRecovered += FlagRecovered;
        flag.EventFlagDropped -= FlagDropped;
        flag.EventFlagDropped += FlagDropped;
        // A client that joins late gets the flag's current state.
        if (flag.Spawn == null)
            flag.SetUpLocal(flag.Team == GameTeam.A ? SpawnA! : SpawnB!, flag.Team == GameTeam.A ? SpawnB! : SpawnA!);
    }

    /// <summary>
    /// Only shows and records the score; the points for a capture are added in FlagInObjective.
    /// </summary>
    private void NotifyLocalPlayer(TankController tank, int score, string what)
    {
        if (!tank.IsLocalPlayer)
            return;
        _networkManager.GameHud.ShowAccolade(KillAccolades.Score, score, "");
        Analytics.FlagEvent(what, tank.UserProfile!.PublicId, tank.Team);
    }
}
