using Duskroll.Career;
using Duskroll.Data;
using Duskroll.Garage;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Social.Chat;

namespace Duskroll.Battle.Net;

/// <summary>Creates the profiles and tanks of a match's bots, matched to the first player's tank and rank. Bots impersonate
/// <paramref name="people"/>, simulated players who also appear in the menus; without any they get names from the content.</summary>
internal sealed class BotMaker(TankNetworkManager match, IReadOnlyList<UserProfile> people)
{
    /// <summary>Maximum difference between a bot's tier and the match's average.</summary>
    private const float TierRange = 1.25f;

    /// <summary>Exponent for random customs: cheap ones are far more likely.</summary>
    private const float CustomsExponent = 5;

    /// <summary>PublicId is that of the impersonated person, or empty. A higher exponent makes a weaker bot.</summary>
    public (BattleProfile Profile, UniqueId PublicId, float Exponent, BotChatHandler Chat) Make(GameTeam team)
    {
        var config = match.MatchInfo!.Config!;
        var isEasy = match.FirstClient!.UserProfile.EquippedTank is { Tier: 1 };
        var averageTier = match.TankAverageTier();
        var person = ChoosePerson(team);
        var tank = ChooseTank(isEasy, averageTier, person?.activeTankId).CreateItem();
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
            profile.Profile.EquippedAmmoDatas = [match.StandardAmmo.CreateItem()];
        return (profile, person?.publicId ?? UniqueId.Empty, exponent, chat);
    }

    /// <summary>A person who isn't in the match yet. In battles between legions the list's order counts, and each fights for the own
    /// legion.</summary>
    private UserProfile? ChoosePerson(GameTeam team)
    {
        var free = people.Where(person => (!match.ClanWarSyncBattle || match.Seats.IsSideOf(person.clanId, team))
            && match.SpawnedOnServer.Values.All(client => client.UserPublicId != person.publicId)).ToList();
        return free.Count == 0 ? null : match.ClanWarSyncBattle ? free[0] : free.RandomElement();
    }

    private TankData ChooseTank(bool isEasy, float averageTier, UniqueId? own)
    {
        bool Fits(TankData tank) => match.Tournament is { } cup && !(match.OfflineMode && isEasy) ? tank.Tier == cup.Tier
            : isEasy ? tank is { Tier: 1, RequiresPremium: false }
            : MathF.Abs(tank.Tier - averageTier) < TierRange;

        var candidates = match.Duroz.Where(Fits).ToList();
        if (candidates.Find(tank => tank.UniqueId == own) is { } wanted)
            return wanted;
        return candidates.Count > 0 ? candidates.RandomElement() : match.FirstClient!.UserProfile.EquippedTank!.Data;
    }

    /// <summary>Creates the profile of a bot that plays as a simulated player, with his name, legion, flag and rank.</summary>
    private (BattleProfile Profile, BotChatHandler Chat) Introduce(
        UserProfile person, MatchInfo.MatchConfig config, GameTeam team, TankData.Item tank)
    {
        var profile = match.MakeProfile(
            person.name!, person.clanName, App.Flags.Get(person.countryFlagId), App.Ranks.Get(person.rankId), team, tank);
        return (profile, Happens(config.EnhancedBotsChance) ? new SimpleBotChatHandler() : NullBotChatHandler.Instance);
    }

    /// <summary>In online matches some bots get a legion, a flag and chat phrases.</summary>
    private (BattleProfile Profile, BotChatHandler Chat) IntroduceBot(MatchInfo.MatchConfig config, GameTeam team, TankData.Item tank)
    {
        if (!match.OfflineMode && Happens(config.EnhancedBotsChance))
        {
            var entry = ChooseFree(GameData.Current.BotIdentities.GetEntry, entry => entry.Name);
            return (match.GenerateBotUserProfile(entry.Name, entry.ClanName, team, tank, entry.Flag), new SimpleBotChatHandler());
        }
        var flag = match.OfflineMode ? BotFlagAbTestHelper.GetBotFlag(App.UserProfile?.CountryFlag) : null;
        var name = ChooseFree(() => GameData.Current.BotNames.GetName(config.BotsNpcNameChance), name => name);
        return (match.GenerateBotUserProfile(name, "", team, tank, flag), NullBotChatHandler.Instance);
    }

    /// <summary>Draws until the name is unique in the match; gives up after 50 tries, since a short list may have no other.</summary>
    private T ChooseFree<T>(Func<T> draw, Func<T, string> nameOf)
    {
        var drawn = draw();
        for (var tries = 0; tries < 50 && match.SpawnedOnServer.Values.Any(client => client.UserProfile.Nickname == nameOf(drawn)); tries++)
            drawn = draw();
        return drawn;
    }

    private void Equip(TankData.Item tank, MatchInfo.MatchConfig config, float exponent)
    {
        foreach (var (part, _) in tank.PartsUpgrades.ToList())
            tank.PartsUpgrades[part] = DrawLow(tank.PartsUpgrades.GetMaxLevel(part), exponent);
        tank.EquippedDecal = ChooseCustoms(match.TankDecals, config.BotsDecalChance)?.CreateDecalItem();
        tank.EquippedPattern = ChooseCustoms(match.TankPatterns, config.BotsPatternChance)?.CreatePatternItem();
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

    /// <summary>Deals a defence card and a support card up to the bot's tier. The last slot stays empty.</summary>
    private void DealCards(BattleProfile profile, int tier)
    {
        profile.BattleDeck![0] = Choose(PowerUpCardData.Type.Defense);
        profile.BattleDeck[1] = Choose(PowerUpCardData.Type.Support);

        PowerUpCardData? Choose(PowerUpCardData.Type type) =>
            match.PowerUpCards.Where(card => card.CardType == type && !card.RequiresPosition && card.Tier <= tier && !card.Disabled)
                .ToList() is { Count: > 0 } fitting ? fitting.RandomElement() : null;
    }

    private void DealAmmo(BattleProfile profile, MatchInfo.MatchConfig config)
    {
        if (!Happens(config.BotsAmmoChance))
            return;
        var left = config.BotsAmmoMaxAmount;
        foreach (var ammo in match.Ammo.Where(ammo => !ammo.Standard))
        {
            var amount = match.Host.Random.Range(0, left);
            left -= amount;
            if (profile.AddAmmo(ammo, amount))
                (profile.Profile.EquippedAmmoDatas ??= []).Add(ammo.CreateItem());
        }
    }

    private bool Happens(float chance) => match.Host.Random.Value <= chance;

    /// <summary>Random number from 0 to <paramref name="most"/>; a higher exponent makes low ones more likely.</summary>
    private int DrawLow(int most, float exponent) => (int)MathF.Round(MathF.Pow(match.Host.Random.Value, exponent) * most);
}
