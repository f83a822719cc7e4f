using Duskroll.Battle.Net.Modes;
using Duskroll.Battle.Sim;
using Duskroll.Battle.Sim.Ammo;
using Duskroll.Battle.Sim.PowerUps;
using Duskroll.Battle.Sim.Skills;
using Duskroll.Data;
using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Net;

/// <summary>The one match in which this run takes part at a time: as a player's game, as the authority that decides it, or offline as
/// both. Tanks and what they do are in the folder Sim, the modes' own rules in Modes, and <see cref="BattleEarnings"/> credits the
/// player.</summary>
public sealed partial class TankNetworkManager : NetworkManager
{
    public TankNetworkManager()
    {
        Transport = () => new UdpTransport(Clock.Source);
        SpawnPoints = new SpawnPoints(this);
    }

    /// <summary>Seats of a match, humans and bots together.</summary>
    public int MaxCount { get; private set; } = 8;

    /// <summary>The match being played.</summary>
    public MatchInfo? MatchInfo { get; internal set; }

    public GameRulesInfo? GameRules { get; internal set; }

    public TournamentData? Tournament { get; internal set; }

    /// <summary>The match belongs to a clan war.</summary>
    public bool ClanWarSyncBattle { get; internal set; }

    /// <summary>The size of the player's party.</summary>
    public int PartyMembers { get; set; }

    public ClientState ClientState { get; internal set; } = new();

    /// <summary>Tanks take no input: the match has not begun.</summary>
    public bool StopRegisteringInputs { get; set; }

    /// <summary>The match runs inside the application.</summary>
    public bool OfflineMode { get; internal set; }

    public Dictionary<GameTeam, int> TeamScores { get; } = [];

    /// <summary>The tanks that are present on this run, as a player sees them.</summary>
    public List<TankController> SpawnedOnClient { get; } = new(8);

    /// <summary>Every player and bot of a match that this run decides, by player id.</summary>
    public Dictionary<int, Client> SpawnedOnServer { get; } = new(8);

    /// <summary>The overlay of the battle scene.</summary>
    public IGameHud GameHud { get; internal set; } = NullGameHud.Instance;

    /// <summary>The area of a conquest, in that mode.</summary>
    public ConquestController? ConquestController => Utils.FindTypeTag<ConquestController>();

    /// <summary>The tank of the local player, online or offline.</summary>
    public TankController? LocalController => SpawnedOnClient.Find(tank => tank.IsLocalPlayer);

    /// <summary>Friend and enemy can be told apart. Whoever enters a battle sees it before the own tank is there.</summary>
    public bool KnowsOwnSide => SpectatorMode || LocalController != null;

    /// <summary>Tanks of players without a public id, which are bots.</summary>
    public int AccountlessBots => SpawnedOnClient.Count(tank => tank.UserProfile?.PublicId == UniqueId.Empty);

    /// <summary>Takes up a match's play and its rules.</summary>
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

    /// <summary>The onboarding battle stands in for a play that the content doesn't have.</summary>
    public PlayData GetPlayData(UniqueId id) =>
        Content.OnboardingArena.UniqueId == id ? Content.OnboardingArena : PlayDatas.Get(id) ?? Content.OnboardingBattle;

    /// <summary>Adds to a team's score, if that mode is being played.</summary>
    public void UpdateServerTeamScore(GameMode mode, GameTeam team, int score)
    {
        if (GameRules?.Mode == mode)
            TeamScores[team] = TeamScores.GetValueOrDefault(team) + score;
    }
}
