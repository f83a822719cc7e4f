using Duskroll.Battle.Net.Modes;
using Duskroll.Battle.Sim;
using Duskroll.Battle.Sim.Ammo;
using Duskroll.Battle.Sim.PowerUps;
using Duskroll.Battle.Sim.Skills;
using Duskroll.Data;
using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Net;

/// <summary>The match of this process, one at a time: as a client, as the authority, or both in an offline match. Tanks are in Sim, rules
/// of the modes in Modes; <see cref="BattleEarnings"/> credits the rewards.</summary>
public sealed partial class TankNetworkManager : NetworkManager
{
    public TankNetworkManager()
    {
        Transport = () => new UdpTransport(Clock.Source);
        SpawnPoints = new SpawnPoints(this);
    }

    /// <summary>Maximum number of players and bots.</summary>
    public int MaxCount { get; private set; } = 8;

    /// <summary>The current match, or null.</summary>
    public MatchInfo? MatchInfo { get; internal set; }

    public GameRulesInfo? GameRules { get; internal set; }

    public TournamentData? Tournament { get; internal set; }

    /// <summary>True for a battle between two legions.</summary>
    public bool ClanWarSyncBattle { get; internal set; }

    /// <summary>Number of players in the local player's squad.</summary>
    public int PartyMembers { get; set; }

    public ClientState ClientState { get; internal set; } = new();

    /// <summary>True while tanks ignore input because the match hasn't begun.</summary>
    public bool StopRegisteringInputs { get; set; }

    /// <summary>True when the match runs in this process, without a server.</summary>
    public bool OfflineMode { get; internal set; }

    public Dictionary<GameTeam, int> TeamScores { get; } = [];

    /// <summary>Tanks that exist for the local player.</summary>
    public List<TankController> SpawnedOnClient { get; } = new(8);

    /// <summary>All participants on the authority, by player id.</summary>
    public Dictionary<int, Client> SpawnedOnServer { get; } = new(8);

    /// <summary>HUD of the battle scene; a null object without one.</summary>
    public IGameHud GameHud { get; internal set; } = NullGameHud.Instance;

    /// <summary>The capture area in conquest mode, else null.</summary>
    public ConquestController? ConquestController => Utils.FindTypeTag<ConquestController>();

    /// <summary>The local player's tank, or null.</summary>
    public TankController? LocalController => SpawnedOnClient.Find(tank => tank.IsLocalPlayer);

    /// <summary>True when the HUD can tell friends from enemies: not before the local player's tank has spawned.</summary>
    public bool KnowsOwnSide => SpectatorMode || LocalController != null;

    /// <summary>True for the local player and his team.</summary>
    public bool IsFriend(TankController tank) =>
        LocalController is { } local && (tank == local || (tank.Team == local.Team && tank.Team != GameTeam.None));

    /// <summary>Number of bots: tanks whose player has no public id.</summary>
    public int AccountlessBots => SpawnedOnClient.Count(tank => tank.UserProfile?.PublicId == UniqueId.Empty);

    /// <summary>Applies a match's play and rules.</summary>
    public PlayData SetupMatch(MatchInfo info)
    {
        var play = GetPlayData(info.PlayDataId);
        MatchInfo = info;
        if (info.Config?.Connection is { DisconnectionTimeout: > 0 and var timeout })
            DisconnectTimeout = TimeSpan.FromMilliseconds(timeout);
        GameRules = play.GetGameRulesInfo();
        var templates = Host.Get<Templates>();
        TankTemplate.Register(Duroz, templates);
        SkillTemplates.Register(templates);
        SpecialAmmoTemplates.Register(templates);
        PowerUpTemplates.Register(templates);
        return play;
    }

    /// <summary>Returns the tutorial battle for an unknown id.</summary>
    public PlayData GetPlayData(UniqueId id) =>
        Content.OnboardingArena.UniqueId == id ? Content.OnboardingArena : PlayDatas.Get(id) ?? Content.OnboardingBattle;

    /// <summary>Changes a team's score; ignored unless the given mode is being played.</summary>
    public void UpdateServerTeamScore(GameMode mode, GameTeam team, int score)
    {
        if (GameRules?.Mode == mode)
            TeamScores[team] = TeamScores.GetValueOrDefault(team) + score;
    }
}
