using Duskroll.Career;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Social.Chat;

namespace Duskroll.Battle.Net;

// Who the bots are, and what they drive. They follow the first player: in tank, rank and numbers.
public sealed partial class TankNetworkManager
{
    private const int DeckSlots = 3;

    /// <summary>How far a bot's tier may be from the average of the others.</summary>
    private const float TierRange = 1.25f;

    /// <summary>Draws of customs with this exponent mostly give the cheapest.</summary>
    private const float CustomsExponent = 5;

    private readonly AtomicId _playerId = new(0, 100);
    private Client? _firstClient;

    /// <summary>Whom the bots play, so that players meet them elsewhere, too. Without any the bots have names from the content.</summary>
    private IReadOnlyList<UserProfile> _people = [];

    /// <summary>Adds one bot to a match that the first player has joined.</summary>
    public void ServerAddBot()
    {
        var config = MatchInfo!.Config!;
        var isEasy = _firstClient!.UserProfile.EquippedTank is { Tier: 1 };
        var averageTier = TankAverageTier();
        var team = GameRules is { IsTeams: true } ? AutoBalanceTeams() : GameTeam.None;
        var person = _people.Where(
            other => FightsFor(other.clanId, team) && SpawnedOnServer.Values.All(client => client.UserPublicId != other.publicId))
                .ToList() is { Count: > 0 } free
            ? ClanWarSyncBattle ? free[0] : free.RandomElement()
            : null;
        var tank = ChooseBotTank(isEasy, averageTier, person?.activeTankId).CreateItem();
        var exponent = MathF.Max(config.BotsUpgradesExpMax - tank.Tier, config.BotsUpgradesExpMin);
        if (!isEasy)
            Equip(tank, config, exponent);
        var (profile, chat) = person == null ? IntroduceBot(config, team, tank) : Introduce(person, config, team, tank);
        if (!isEasy)
        {
            DealCards(profile, (int)MathF.Round(averageTier));
            DealAmmo(profile, config);
        }
        if (profile.EquippedAmmoDatas == null)
            profile.Profile.EquippedAmmoDatas = [StandardAmmo.CreateItem()];
        if (InstantiateTank(profile, false) is not { } bot)
            return;
        if (OfflineMode)
        {
            SetupOfflineTank(bot, true);
            BotFactory.AddOfflineBot(bot);
        }
        else
        {
            SpawnedOnServer[profile.PlayerId] = new Client(profile, UniqueId.Empty, person?.publicId ?? UniqueId.Empty, bot, true);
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
        var profile = new Profile(App.UserProfileData, UniqueId.Empty)
        {
            Nickname = name.Length == 0 ? "Rookie" : name,
            CountryFlag = flag ?? App.Flags.OfContinent(FlagData.Continent.Europe).Randomize().FirstOrDefault(),
            EquippedTank = tank,
            BattleDeck = [.. new PowerUpCardData?[DeckSlots]],
            ClanName = clanName,
            Rank = DrawRank(),
        };
        // A rank never falls: this one only counts when it is higher.
        profile.Rank = tank?.UnlockedRank;
        return new BattleProfile(_playerId.Next(), profile, team);
    }

    /// <summary>The battle profile of a player whose record came from the account server.</summary>
    public BattleProfile GeneratePlayerUserProfile(UserProfile record, GameTeam team) =>
        new(_playerId.Next(), record.Create(App.UserProfileData), team);

    private TankData ChooseBotTank(bool isEasy, float averageTier, UniqueId? own)
    {
        bool Fits(TankData tank) => Tournament != null && !(OfflineMode && isEasy) ? tank.Tier == Tournament.Tier
            : isEasy ? tank is { Tier: 1, RequiresPremium: false }
            : MathF.Abs(tank.Tier - averageTier) < TierRange;

        var candidates = Duroz.Where(Fits).ToList();
        if (candidates.Find(tank => tank.UniqueId == own) is { } wanted)
            return wanted;
        return candidates.Count > 0 ? candidates.RandomElement() : _firstClient!.UserProfile.EquippedTank!.Data;
    }

    /// <summary>In a battle between two legions everybody fights for his own.</summary>
    private bool FightsFor(UniqueId clanId, GameTeam team)
    {
        if (!ClanWarSyncBattle)
            return true;
        var mate = _seats.Values.FirstOrDefault(seat => seat.Account.clanId == clanId);
        return mate != null ? _teams[mate.PublicId] == team : !_teams.ContainsValue(team);
    }

    /// <summary>He comes under his name and in his legion, with the rank that he has.</summary>
    private (BattleProfile Profile, BotChatHandler Chat) Introduce(
        UserProfile person, MatchInfo.MatchConfig config, GameTeam team, TankData.Item tank)
    {
        var profile = new Profile(App.UserProfileData, UniqueId.Empty)
        {
            Nickname = person.name!,
            CountryFlag = App.Flags.Get(person.countryFlagId),
            EquippedTank = tank,
            BattleDeck = [.. new PowerUpCardData?[DeckSlots]],
            ClanName = person.clanName,
            Rank = App.Ranks.Get(person.rankId),
        };
        return (new BattleProfile(_playerId.Next(), profile, team), Happens(config.EnhancedBotsChance)
            ? new SimpleBotChatHandler()
            : NullBotChatHandler.Instance);
    }

    /// <summary>On a room server some bots have a clan, a flag, and manners.</summary>
    private (BattleProfile Profile, BotChatHandler Chat) IntroduceBot(MatchInfo.MatchConfig config, GameTeam team, TankData.Item tank)
    {
        if (!OfflineMode && Happens(config.EnhancedBotsChance))
        {
            var entry = ChooseFree(Content.BotIdentities.GetEntry, entry => entry.Name);
            return (GenerateBotUserProfile(entry.Name, entry.ClanName, team, tank, entry.Flag), new SimpleBotChatHandler());
        }
        var flag = OfflineMode ? BotFlagAbTestHelper.GetBotFlag(App.UserProfile?.CountryFlag) : null;
        var name = ChooseFree(() => Content.BotNames.GetName(config.BotsNpcNameChance), name => name);
        return (GenerateBotUserProfile(name, "", team, tank, flag), NullBotChatHandler.Instance);
    }

    /// <summary>Draws until nobody in the match has that name; a short list may have no other.</summary>
    private T ChooseFree<T>(Func<T> draw, Func<T, string> nameOf)
    {
        var drawn = draw();
        for (var tries = 0; tries < 50 && SpawnedOnServer.Values.Any(client => client.UserProfile.Nickname == nameOf(drawn)); tries++)
            drawn = draw();
        return drawn;
    }

    private void Equip(TankData.Item tank, MatchInfo.MatchConfig config, float exponent)
    {
        foreach (var (part, _) in tank.PartsUpgrades.ToList())
            tank.PartsUpgrades[part] = DrawLow(tank.PartsUpgrades.GetMaxLevel(part), exponent);
        tank.EquippedDecal = ChooseCustoms(TankDecals, config.BotsDecalChance)?.CreateDecalItem();
        tank.EquippedPattern = ChooseCustoms(TankPatterns, config.BotsPatternChance)?.CreatePatternItem();
        if (Happens(config.BotsSkillChance) && tank.TechTreeInfo.AllNodes.Where(node => node.IsLeaf).ToList() is { Count: > 0 } leaves)
            tank.TechTreeState.InjectTechSkillNode(leaves.RandomElement().UniqueId);
    }

    private T? ChooseCustoms<T>(IEnumerable<T> all, float chance) where T : TankCustomsData
    {
        if (!Happens(chance))
            return null;
        var valid = all.Where(customs => customs.IsValid).OrderBy(customs => customs.UnlockedRank)
            .ThenBy(customs => customs.BaseStoreInfo.HardCurrency.Value).ToList();
        return valid.Count == 0 ? null : valid[DrawLow(valid.Count - 1, CustomsExponent)];
    }

    /// <summary>One card to protect the bot and one to support it, none of them above its tier. The last slot stays empty.</summary>
    private void DealCards(BattleProfile profile, int tier)
    {
        profile.BattleDeck![0] = Choose(PowerUpCardData.Type.Defense);
        profile.BattleDeck[1] = Choose(PowerUpCardData.Type.Support);

        PowerUpCardData? Choose(PowerUpCardData.Type type) =>
            PowerUpCards.Where(card => card.CardType == type && !card.RequiresPosition && card.Tier <= tier && !card.Disabled)
                .ToList() is { Count: > 0 } fitting ? fitting.RandomElement() : null;
    }

    private void DealAmmo(BattleProfile profile, MatchInfo.MatchConfig config)
    {
        if (!Happens(config.BotsAmmoChance))
            return;
        var left = config.BotsAmmoMaxAmount;
        foreach (var ammo in Ammo.Where(ammo => !ammo.Standard))
        {
            var amount = Host.Random.Range(0, left);
            left -= amount;
            if (profile.AddAmmo(ammo, amount))
                (profile.Profile.EquippedAmmoDatas ??= []).Add(ammo.CreateItem());
        }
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

    private bool Happens(float chance) => Host.Random.Value <= chance;

    /// <summary>From 0 to the most; the higher the exponent, the lower it mostly is.</summary>
    private int DrawLow(int most, float exponent) => (int)MathF.Round(MathF.Pow(Host.Random.Value, exponent) * most);
}
