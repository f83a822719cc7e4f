using Duskroll.Career;
using Duskroll.Data;
using Duskroll.Garage;
using Duskroll.Players;
using Duskroll.Players.Records;

namespace Duskroll.Battle.Net;

// Bots and the battle profiles of all participants.
public sealed partial class TankNetworkManager
{
    private const short HighestPlayerId = 100;

    private readonly AtomicId _playerId = new(0, HighestPlayerId);
    private BotMaker _bots = null!;

    /// <summary>The player to whom the bots are matched.</summary>
    internal Client? FirstClient { get; private set; }

    /// <summary>True in a battle of a single player who gets the help for newcomers.</summary>
    private bool HelpsNewcomer => this is { Tournament: null, ClanWarSyncBattle: false }
        && FirstClient?.Seat is { } seat && Seats.Open.All(other => other == seat) && NewcomerHelp.IsDue(seat.Account);

    /// <summary>Adds a bot. The first player must have joined.</summary>
    public void ServerAddBot()
    {
        var (profile, publicId, exponent, chat) = _bots.Make(GameRules is { IsTeams: true } ? AutoBalanceTeams() : GameTeam.None);
        if (InstantiateTank(profile, false) is not { } bot)
            return;
        if (OfflineMode)
        {
            SetupOfflineTank(bot, true);
            BotFactory.AddOfflineBot(bot);
        }
        else
        {
            SpawnedOnServer[profile.PlayerId] = new Client(profile, UniqueId.Empty, publicId, bot, true);
            Server?.Spawn(bot.Network);
            var driver = BotFactory.AddBot(bot, GameRules!.Mode, exponent, chat);
            if (HelpsNewcomer)
                driver.Difficulty = NewcomerHelp.DifficultyOf(isMate: GameRules.IsTeams && bot.Team == FirstClient!.UserProfile.Team);
        }
        Log.Info($"Bot {profile.PlayerId} joins the battle");
    }

    /// <summary>Average tier of the tanks in the match; 1 when there are none.</summary>
    public float TankAverageTier() => SpawnedOnServer.Values.Where(client => client.IsValid)
        .Select(client => (float)client.TankController!.Tank!.Tier).DefaultIfEmpty(1).Average();

    /// <summary>The smaller team, or A.</summary>
    public GameTeam AutoBalanceTeams() => CountProfiles(GameTeam.B) < CountProfiles(GameTeam.A) ? GameTeam.B : GameTeam.A;

    /// <summary>Profile of a bot, or of the player of an offline match. The rank is close to the players' ranks.</summary>
    public BattleProfile GenerateBotUserProfile(string name, string clanName, GameTeam team, TankData.Item? tank, FlagData? flag)
    {
        flag ??= App.Flags.OfContinent(FlagData.Continent.Europe).Randomize().FirstOrDefault();
        var profile = MakeProfile(name.Length == 0 ? "Rookie" : name, clanName, flag, DrawRank(), team, tank);
        // Setting a lower rank has no effect: this is the tank's minimum.
        profile.Profile.Rank = tank?.UnlockedRank;
        return profile;
    }

    /// <summary>Battle profile from the account server's record.</summary>
    public BattleProfile GeneratePlayerUserProfile(UserProfile record, GameTeam team) =>
        new(NextPlayerId(), record.Create(App.UserProfileData), team);

    internal BattleProfile MakeProfile(string name, string? clanName, FlagData? flag, RankData? rank, GameTeam team, TankData.Item? tank)
    {
        var profile = new Profile(App.UserProfileData, UniqueId.Empty)
        {
            Nickname = name,
            CountryFlag = flag,
            EquippedTank = tank,
            BattleDeck = [.. new PowerUpCardData?[Profile.LoadoutSlots]],
            ClanName = clanName,
            Rank = rank,
        };
        return new BattleProfile(NextPlayerId(), profile, team);
    }

    /// <summary>Ids wrap around. Players who have left keep theirs, unless they hold half of all ids.</summary>
    private short NextPlayerId()
    {
        var id = _playerId.Next();
        while (SpawnedOnServer.ContainsKey(id)
            || (_departed.Count < HighestPlayerId / 2 && _departed.Values.Any(client => client.PlayerId == id)))
            id = _playerId.Next();
        return id;
    }

    /// <summary>Random rank near the lowest player's one, or null without players.</summary>
    private RankData? DrawRank()
    {
        var ranks = App.Ranks;
        var players = ValidPlayers.Select(player => ranks.IndexOf(player.UserProfile.Rank!)).Where(index => index >= 0).Order().ToList();
        if (players.Count == 0)
            return null;
        return ranks[Host.Random.Range(0f, 10f) switch
        {
            < 4 => Math.Max(players[0] - 1, 0),
            < 8 => players[0],
            < 9 => players[^1],
            < 10 => players[Host.Random.Range(0, players.Count - 1)],
            _ => 0,
        }];
    }

    private int CountProfiles(GameTeam team) => SpawnedOnServer.Values.Count(client => client.IsValid && client.UserProfile.Team == team);
}
