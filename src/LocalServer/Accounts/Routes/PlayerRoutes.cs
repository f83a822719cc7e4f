/*
 * Creates and signs in accounts, sends the player his profile, and handles his name, flag,
 * inventory, fuel, ads, abuse reports and captcha. CreateUser gives the connection an id, and
 * GetUser then brings the account up to date and sends it together with the legion war and any
 * lost gains. Other players get a reduced copy from Describe, never the stored profile itself.
 * Most other requests check their input and change player.User or player.Account directly.
 */
using System.Text.Json.Nodes;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server;
using Duskroll.Server.Routes;

namespace Duskroll.LocalServer.Accounts.Routes;

/// <summary>The account, what other players see of it, reports of abuse, and the captcha for suspected bots.</summary>
public static class PlayerRoutes
{
    /// <summary>
    /// The fifth wrong answer in a row brings the ban.
    /// </summary>
    private const int MaxWrongAnswers = 5;

    private static readonly TimeSpan _ban = TimeSpan.FromHours(1);

    /// <summary>Creates only the id. The account itself is created by the first request about it.</summary>
    [Route(UserHandler.CreateUser)]
    public static JsonObject CreateUser(Client client)
    {
        // A connection that has an id keeps it, so a repeated request gets the same id rather than
        // a second account.
        if (client.AccountId == UniqueId.Empty)
            client.SignIn(UniqueId.Generate());
        return new JsonObject { ["userId"] = Json.Write(client.AccountId) };
    }

    [Route(UserHandler.GetUser)]
    public static JsonObject GetUser(
        Player player, AccountServer server, Client client, int tz = 0, List<UniqueId>? lostRequests = null)
    {
        // Sent before the response, so that the game knows that there is more to fetch when it arrives. A notification during the sign-in
        // doesn't count: the game had already fetched the former configuration.
        var hash = server.Configuration.Hash;
        // A client without a recorded hash counts as up to date, because the present hash stands
        // in for the missing one. One that recorded another hash, or is marked as outdated, is
        // notified once; the next line then records the present state.
        if (client.IsOutdated || (client.ConfigurationHash ?? hash) != hash)
            client.Push("game.newVersion", []);
        (client.IsOutdated, client.ConfigurationHash) = (false, hash);
        // These calls change the player, so they have to precede the writing of the profile below,
        // or the client would get it without their results.
        player.UseTimeZone(tz);
        player.PayFormerMissions();
        player.AddMissedMedals();
        player.HoldUnseenCrates();
        // The profile contains everything that battles have brought.
        (player.Account.EndedOn, player.Account.HasToFetch, player.HasUnaskedGains) = (null, false, false);
        (player.User.claimedSets, player.User.cameBack) = (player.Account.ClaimedSets, player.Account.CameBack);
        server.Legions.OfferLegion(player);
        // Fills in the legion's part of the profile, after OfferLegion, so that a change made
        // there is included.
        server.Legions.AddTo(player.User, isForHimself: true);
        var date = server.Legions.Date;
        var reply = new JsonObject
        {
            ["user"] = Json.Write(player.User),
            ["clanWar"] = Json.Write(server.Legions.ShownTo(player)),
            ["isWarBattleDay"] = date.isWarBattleDay,
            ["isWarDefinitionDay"] = date.isWarDefinitionDay,
            ["nextClanWarStartingDate"] = Json.Write(date.nextClanWarStartingDate),
        };
        // If this response is lost, the next one tells of the pay among the lost gains.
        if (player.User.missionsPay is { } pay)
            player.Granted.Add(pay);
        // Has to follow the writing of the profile: cleared earlier, the pay would be missing from
        // this reply.
        player.User.missionsPay = null;
        LostAnswers.Write(reply, player.GainsOf(lostRequests ?? []));
        // A call to battle that is still open is repeated, since a client that fetches its profile
        // anew may have missed it.
        if (player.Call != null)
            server.Matches.RepeatCall(client);
        return reply;
    }

    /// <summary>All data that is kept about the player, for himself; without the private id, which is the key to his account.</summary>
    [Route(UserHandler.GetPlayerStoredDate)]
    public static JsonObject GetPlayerStoredData(Player player)
    {
        // The id is removed from the written copy, so the account itself keeps it. This works as
        // long as the key in the JSON equals the name of the member.
        var data = Json.Write(player.User)!.AsObject();
        data.Remove(nameof(UserProfile.id));
        return data;
    }

    [Route(UserHandler.GetUserPublicProfile)]
    public static JsonObject GetUserPublicProfile(Player player, AccountServer server, UniqueId publicUid) =>
        new() { ["user"] = Json.Write(Describe(server.FindUser(publicUid) ?? throw new Refusal("Nobody has this id"))) };

    [Route(UserHandler.SetUserNickname)]
    public static void SetUserNickname(Player player, string name)
    {
        var chosen = PlayerName.Read(name) ?? throw new Refusal("This is no name");
        // Compared after Read, so the name that would be stored is what counts. Choosing the
        // present name again succeeds without using up a change, even if none is left.
        if (chosen == player.User.name)
            return;
        if (player.User.availableNicknameChanges < 1)
            throw new Refusal("He has no change of his name left");
        player.User.availableNicknameChanges--;
        player.User.name = chosen;
    }

    [Route(UserHandler.SetUserCountryFlag)]
    public static void SetUserCountryFlag(Player player, UniqueId flagId) =>
        player.User.countryFlagId = player.Data.Flags.Contains(flagId) ? flagId : throw new Refusal("There is no such flag");

    [Route(UserHandler.GetInventory)]
    public static JsonObject GetInventory(Player player) => new() { ["inventoryItems"] = Json.Write(player.Inventory) };

    [Route(UserHandler.RefilMyEnergyPlease)]
    public static void RefilMyEnergyPlease(Player player)
    {
        // Passes for the first rank in the data and for ranks marked with FreeEnergy; the others
        // are refused.
        if (player.Rank != player.Data.Ranks[0] && !player.Rank.FreeEnergy)
            throw new Refusal("Only beginners get fuel for nothing");
        player.AddEnergy(player.MaxEnergy);
    }

    /// <summary>The player has visited the page of a recommended game.</summary>
    [Route(UserHandler.SetPellix)]
    public static void SetPellix(Player player, string url) => player.PayForVisit(url);

    [Route(UserHandler.SyncPacksStates)]
    public static void SyncPacksStates(Player player, Dictionary<UniqueId, UserProfile.AdState?> packsStates) =>
        player.UpdatePackCycles(packsStates);

    [Route(UserHandler.ViewPurchaseReward)]
    public static void ViewPurchaseReward(Player player) => player.User.viewedPurchaseReward = true;

    [Route(UserHandler.WatchedAd)]
    public static void WatchedAd(Player player, UniqueId adid)
    {
        // CountView registers the view and returns what it earned, and the rewards are applied one
        // after another. An empty list changes nothing.
        foreach (var reward in player.CountView(adid, doublesBattle: false).Rewards)
            player.ApplyChange(reward);
    }

    [Route(MetagameHandler.ClearBotFlag)]
    public static BotDetectorCaptchaAnswer ClearBotFlag(Player player, AccountServer server, string answer)
    {
        // Without Pages the result is null, not true, so the answer counts as wrong. A right
        // answer lifts the suspicion and clears the count of earlier mistakes.
        if (server.Pages?.IsSolved(player.User.publicId, answer) == true)
        {
            (player.Account.IsTakenForBot, player.Account.WrongAnswers) = (false, 0);
            return new() { valid = true };
        }
        // Counted up before the comparison: the fourth mistake gives 4 >= 5 and no ban, the fifth
        // bans him for an hour and sets the count back to 0. The suspicion itself remains after a
        // ban.
        var isBanned = ++player.Account.WrongAnswers >= MaxWrongAnswers;
        if (isBanned)
            (player.User.bannedUntil, player.Account.WrongAnswers) = (player.Now + _ban, 0);
        return new() { banned = isBanned };
    }

    [Route(MetagameHandler.ReportAbuse)]
    public static void ReportAbuse(Player player, AccountServer server, UniqueId offenderPublicId, JsonObject? metadata, string reason = "")
    {
        // Missing metadata, a missing message or one that isn't text becomes an empty string, so
        // the report is still accepted without it.
        var message = metadata?["sentMessage"] is JsonValue sent && sent.TryGetValue<string>(out var text) ? text : "";
        var reports = player.Account.Reports;
        if (offenderPublicId == player.User.publicId || server.FindUser(offenderPublicId) == null
            || !AbuseReport.Reasons.Contains(reason) || message.Length > AbuseReport.MaxMessageLength)
            throw new Refusal("That can't be reported");
        // Counts the kept reports that bear today's date, so the limit starts afresh at midnight
        // by player.Now and not 24 hours after a report.
        if (reports.Count(report => report.Time.Date == player.Now.Date) >= AbuseReport.MaxPerDay)
            throw new Refusal("He has reported enough for today");
        reports.Add(new(offenderPublicId, reason, message, player.Now));
        // Reports are added at the end, so the first is the oldest and goes. MaxKept mustn't be
        // lower than MaxPerDay, because the daily limit is counted from this list and could then
        // never be reached.
        if (reports.Count > AbuseReport.MaxKept)
            reports.RemoveAt(0);
    }

    /// <summary>What other players may see. The private id is left out: whoever has it can sign in.</summary>
    private static UserProfile Describe(UserProfile user) => new()
    {
        publicId = user.publicId,
        name = user.name,
        countryFlagId = user.countryFlagId,
        rankId = user.rankId,
        levelId = user.levelId,
        leagueId = user.leagueId,
        previousLeague = user.previousLeague,
        subLeague = user.subLeague,
        leagueScore = user.leagueScore,
        medals = user.medals,
        totalBattles = user.totalBattles,
        totalWins = user.totalWins,
        totalLoses = user.totalLoses,
        totalKills = user.totalKills,
        totalDeaths = user.totalDeaths,
        totalScore = user.totalScore,
        shotsFired = user.shotsFired,
        shotsOnTarget = user.shotsOnTarget,
        distanceDriven = user.distanceDriven,
        activeTankId = user.activeTankId,
        activeDecalId = user.activeDecalId,
        activePatternId = user.activePatternId,
        equippedAmmos = user.equippedAmmos,
        battleDeck = user.battleDeck,
        duroz = user.duroz?.FindAll(tank => tank.tankId == user.activeTankId),
        clanId = user.clanId,
        clanName = user.clanName,
        clans = new() { approved = user.clans?.approved },
    };
}
