using Duskroll.Battle.Net.Modes;
using Duskroll.Battle.Sim;
using Duskroll.Battle.Sim.Ammo;
using Duskroll.Battle.Sim.PowerUps;
using Duskroll.Battle.Sim.Skills;
using Duskroll.Data;
using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Net;

/// Runs the battles of this application: as a client of a room server, and as the authority of a match that it hosts
/// itself. It lives as long as the run.
public sealed partial class TankNetworkManager : NetworkManager
{
    public TankNetworkManager() => Transport = () => new UdpTransport(Clock.Source);

    /// Seats of a match, humans and bots together.
    public int MaxCount { get; private set; } = 8;

    /// The match being played.
    public MatchInfo? MatchInfo { get; internal set; }

    public GameRulesInfo? GameRules { get; internal set; }

    public TournamentData? Tournament { get; internal set; }

    /// The match belongs to a clan war.
    public bool ClanWarSyncBattle { get; internal set; }

    /// The size of the player's party.
    public int PartyMembers { get; set; }

    public ClientState ClientState { get; internal set; } = new();

    /// Tanks take no input: the match has not begun.
    public bool StopRegisteringInputs { get; set; }

    /// The match runs inside the application.
    public bool OfflineMode { get; internal set; }

    public Dictionary<GameTeam, int> TeamScores { get; } = [];

    /// The tanks that are present on this run, as a player sees them.
    public List<TankController> SpawnedOnClient { get; } = new(8);

    /// Every player and bot of a match that this run decides, by player id.
    public Dictionary<int, Client> SpawnedOnServer { get; } = new(8);

    /// The overlay of the battle scene.
    public IGameHud GameHud { get; internal set; } = NullGameHud.Instance;

    /// The area of a conquest, in that mode.
    public ConquestController? ConquestController => Utils.FindTypeTag<ConquestController>();

    /// The tank of the local player, online or offline.
    public TankController? LocalController => SpawnedOnClient.Find(tank => tank.IsLocalPlayer);

    /// Tanks of players without a public id, which are bots.
    public int AccountlessBots => SpawnedOnClient.Count(tank => tank.UserProfile?.PublicId == UniqueId.Empty);

    /// Takes up a match's play and its rules.
    public PlayData SetupMatch(MatchInfo info)
    {
        var play = GetPlayData(info.PlayDataId);
        MatchInfo = info;
        GameRules = play.GetGameRulesInfo();
        var templates = Host.Get<Templates>();
        TankTemplate.Register(Duroz, templates);
        SkillTemplates.Register(templates);
        SpecialAmmoTemplates.Register(templates);
        PowerUpTemplates.Register(templates);
        return play;
    }

    /// The onboarding battle stands in for a play that the content doesn't have.
    public PlayData GetPlayData(UniqueId id) =>
        Content.OnboardingArena.UniqueId == id ? Content.OnboardingArena : PlayDatas.Get(id) ?? Content.OnboardingBattle;

    /// Adds to a team's score, if that mode is being played.
    public void UpdateServerTeamScore(GameMode mode, GameTeam team, int score)
    {
        if (GameRules?.Mode == mode)
            TeamScores[team] = TeamScores.GetValueOrDefault(team) + score;
    }
}
