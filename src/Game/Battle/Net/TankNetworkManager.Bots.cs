using Duskroll.Career;
using Duskroll.Data;
using Duskroll.Garage;
using Duskroll.Players;
using Duskroll.Players.Records;

namespace Duskroll.Battle.Net;

// Bots join the match, and everybody has a profile that the others get to know.
public sealed partial class TankNetworkManager
{
    private const int DeckSlots = 3;

    private readonly AtomicId _playerId = new(0, 100);
    private BotMaker _bots = null!;

    /// <summary>Whom the bots follow.</summary>
    internal Client? FirstClient { get; private set; }

    /// <summary>Adds one bot to a match that the first player has joined.</summary>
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
            BotFactory.AddBot(bot, GameRules!.Mode, exponent, chat);
        }
        Log.Info($"Bot {profile.PlayerId} joins the battle");
    }

    /// <summary>The average of the tanks in the match; 1 in an empty one.</summary>
    public float TankAverageTier() => SpawnedOnServer.Values.Where(client => client.IsValid)
        .Select(client => (float)client.TankController!.Tank!.Tier).DefaultIfEmpty(1).Average();

    /// <summary>The team that the next one joins: the smaller one, or A.</summary>
    public GameTeam AutoBalanceTeams() => CountProfiles(GameTeam.B) < CountProfiles(GameTeam.A) ? GameTeam.B : GameTeam.A;

    /// <summary>What everybody gets to know of a bot, or of the player of an offline match. Its rank is near that of the players.</summary>
    public BattleProfile GenerateBotUserProfile(string name, string clanName, GameTeam team, TankData.Item? tank, FlagData? flag)
    {
        flag ??= App.Flags.OfContinent(FlagData.Continent.Europe).Randomize().FirstOrDefault();
        var profile = MakeProfile(name.Length == 0 ? "Rookie" : name, clanName, flag, DrawRank(), team, tank);
        // A rank never falls: this one only counts when it is higher.
        profile.Profile.Rank = tank?.UnlockedRank;
        return profile;
    }

    /// <summary>The battle profile of a player whose record came from the account server.</summary>
    public BattleProfile GeneratePlayerUserProfile(UserProfile record, GameTeam team) =>
        new(_playerId.Next(), record.Create(App.UserProfileData), team);

    internal BattleProfile MakeProfile(string name, string? clanName, FlagData? flag, RankData? rank, GameTeam team, TankData.Item? tank)
    {
        var profile = new Profile(App.UserProfileData, UniqueId.Empty)
        {
            Nickname = name,
            CountryFlag = flag,
            EquippedTank = tank,
            BattleDeck = [.. new PowerUpCardData?[DeckSlots]],
            ClanName = clanName,
            Rank = rank,
        };
        return new BattleProfile(_playerId.Next(), profile, team);
    }

    /// <summary>Mostly the lowest player's rank or the one before it. None while there is no player.</summary>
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
