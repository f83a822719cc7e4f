/*
 * Compares the requests that the client's operations send with the exact text the server expects.
 * Each entry of the table pairs an operation with its route and JSON body, and one test runs them
 * all, in order, over a single connection. The operations are delegates that look up Client when
 * called, so building the table sends nothing and needs no sign-in. Ids and profile values differ
 * between runs or are long, so placeholders in the expected text are filled in and the received
 * text is shortened before the two are compared.
 */
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server;
using Duskroll.Shop;
using Duskroll.Tests.Players;

namespace Duskroll.Tests.Server;

/// <summary>
/// An absent value is not written the same way everywhere, so the table fixes it for each route:
/// FindMatch leaves out a default mapId, EquipDecal writes null, and UpdateEquippedAmmos writes the
/// zero id. Likewise GetNewCheckInRewards puts its index 3 into fillCheckinIndex or
/// claimExtraIndex, depending on the flags, and -1 into the other. The key "userId" does not tell
/// which id it carries either: the weekly tournament and ClearBotFlag send the public one.
/// </summary>
public sealed class RouteTests : ServerTest
{
    /// <summary>
    /// The two ids differ from the zero id in their last digit only. The test removes the 35
    /// characters before it, which leaves "1", "2", or "0" for a default id.
    /// </summary>
    private static readonly UniqueId _one = new("00000000-0000-0000-0000-000000000001");
    private static readonly UniqueId _two = new("00000000-0000-0000-0000-000000000002");

    /// <summary>
    /// Shared by CreateClan and UpdateClan. Only the update sends clanId, and it nests the other
    /// values under "clan". Both move pattern and background into metadata.icon, and send
    /// minimumRank as "0", although it isn't set here.
    /// </summary>
    private static readonly ClanArguments _clan = new()
    {
        clanId = _two, name = "Crows", description = "Caw", clanType = 1, pattern = _one, background = _two,
    };

    /// <summary>Each operation with the request that it sends. "1" and "2" stand for the two ids, "me" for the player's private id, and
    /// words in capitals for values of the newcomer's profile.</summary>
    private static readonly (Action Operation, string Sent)[] _cases =
    [
        (() => Client.Acknowledge(new Dictionary<string, object>
        {
            ["type"] = "piggyBank", ["bankLoad"] = 250,
        }), """serverAck {"userId":"me","type":"piggyBank","bankLoad":250}"""),
        (() => Client.BuyPack(_one, Store.Currency.Token, 3),
            """buyItem {"userId":"me","type":"pack","itemId":"1","softCurrency":900,"hardCurrency":40,"techPoints":TECH,"equippedTankTechPoints":TANKTECH,"equippedTankId":"TANK","currencyType":"unknown","packNum":3}"""),
        (() => Client.GetVipLoginPoints(-180), """askForVipPointsLogin {"userId":"me","tz":-180}"""),
        (() => Client.ClaimHcRewardCoupon(_one), """claimHcRewardCoupon {"userId":"me","rewardId":"1","hardCurrency":40}"""),
        (() => Client.ExchangeToken(_one, 2), """exchangeToken {"userId":"me","packId":"1","num":2}"""),
        (() => Client.OpenChest(3), """openChest {"userId":"me","slotIndex":3}"""),
        (() => Client.SingleLuckDraw("ticket"), """singleLuckDraw {"userId":"me","type":"ticket"}"""),
        (() => Client.EquipTank(_one), """setActiveTank {"userId":"me","tankId":"1"}"""),
        (() => Client.EquipDecal(default), """setActiveDecal {"userId":"me","decalId":null}"""),
        (() => Client.UpdateEquippedAmmos([_one, default, _two]), """setEquippedAmmos {"userId":"me","equippedAmmosIds":["1","0","2"]}"""),
        (() => Client.BuildDeck([null, null]), """buildDeck {"userId":"me","battleDeck":[null,null]}"""),
        (() => Client.ConvertTechPoints(_one, 12), """convertTechPoints {"userId":"me","tankId":"1","amount":12}"""),
        (() => Client.AskForMissions(120), """getMissions {"userId":"me","publicId":"public","tz":120}"""),
        (() => Client.AskForClanMission(), """getFullClanMission {"publicId":"public"}"""),
        (() => Client.CollectDailyMissionReward(_one), """claimDailyMissionReward {"userId":"me","dmId":"1","hardCurrency":40}"""),
        (() => Client.GetClanMissionContributions(), """getClanMissionContributions {}"""),
        (() =>
            Client.ClaimMilitaryMerit(0, 70, "all"), """claimMilitaryMerit {"userId":"me","category":0,"target":70,"rewardType":"all"}"""),
        (() => Client.GetNewCheckInRewards(60, 3, true, false),
            """getDailyCheckinResponse {"userId":"me","tz":60,"claimTodayReward":true,"fillCheckinIndex":3,"claimExtraIndex":-1}"""),
        (() => Client.GetNewCheckInRewards(60, 3, false, true),
            """getDailyCheckinResponse {"userId":"me","tz":60,"claimTodayReward":false,"fillCheckinIndex":-1,"claimExtraIndex":3}"""),
        (() => Client.SyncActivityLogs(null),
            """setActivityLogs {"userId":"me","activityLogs":{"hardDiscount":[{"startAt":"2026-01-01","enableByPayer":true}]}}"""),
        (() => Client.ClaimResourcesActivity(5, new()
        {
            softCurrency = 7, hardCurrency = 9,
        }), """claimResourcesActivity {"userId":"me","week":5,"doubleRewards":{"softCurrency":7,"score":0,"localTechTreePoints":0}}"""),
        (() => Client.UpadteFortuneTower(2), """upadteFortuneTower {"userId":"me","index":2}"""),
        (() => Client.CreateClan(_clan),
            """createClan {"userId":"me","name":"Crows","clanType":1,"metadata":{"icon":{"pattern":"1","background":"2"},"minimumRank":"0","description":"Caw"}}"""),
        (() => Client.UpdateClan(_clan),
            """updateClan {"userId":"me","clanId":"2","clan":{"name":"Crows","clanType":1,"metadata":{"icon":{"pattern":"1","background":"2"},"minimumRank":"0","description":"Caw"}}}"""),
        (() => Client.GetClan(_one), """getClan {"clanId":"1"}"""),
        (() => Client.GetTopLegions(10), """getTopClansByTrophies {"pageSize":10,"page":0}"""),
        (() => Client.GetLegionsInfosRanking([]), """listClansSummaries {"clanIds":[]}"""),
        (() => Client.ApproveOrDenyMembershipApplication(
            _one, _two, false), """approveOrDenyMembershipApplication {"userId":"me","clanId":"1","applicantId":"2","action":"deny"}"""),
        (() =>
            Client.PromoteOrDemoteMember(
                _one, _two, true), """promoteOrDemoteMember {"userId":"me","clanId":"1","playerId":"2","action":"promote"}"""),
        (() => Client.GetLastClanWarsResults(_one), """getLastClanWarBattles {"offset":0,"limit":10,"clanId":"1"}"""),
        (() => Client.FindMatch(_one, default), """getRoomServer {"uid":"me","modeId":"1","energy":FUEL}"""),
        (() => Client.FindMatch(_one, _two), """getRoomServer {"uid":"me","modeId":"1","mapId":"2","energy":FUEL}"""),
        (() => Client.FindTournamentMatch(_one), """getRoomServer {"uid":"me","tournamentId":"1","expectedEnergy":FUEL}"""),
        (() =>
            Client.CreateFriendlyBattleParty(
                _one, _one, _two), """createParty {"userId":"me","clanId":"1","modeId":"1","mapId":"2","expectedEnergy":FUEL}"""),
        (() => Client.UpdatePartyMap(_one, _one, _two), """updatePartyMap {"userId":"me","partyId":"1","mapId":"2","modeId":"1"}"""),
        (() => Client.GetBattleHistory(_two), """getBattleHistory {"userPublicId":"2"}"""),
        (() => Client.EnterTournament(_one, _two), """enterTournament {"userId":"me","publicId":"1","tournamentId":"2"}"""),
        (() => Client.FinishBattleTutorial(), """finishBattleTutorial {"userId":"me"}"""),
        (() => Client.UpdateLevelClanTutorialDone(), """updateLevelClanTutorial {"userId":"me"}"""),
        (() => Client.GetPlayerInWeeklyTournament(8), """getUserPositionAndScoreInWeeklyRanking {"userId":"public","week":8}"""),
        (() => Client.GetWeeklyTournament(1, 10, 8), """getUsersBetweenPositionsInWeeklyRanking {"from":1,"to":10,"week":8}"""),
        (() =>
            Client.ReportAbuse(
                _one, AbuseReason.CheatOrHackInfo,
                null), """reportAbuse {"userId":"me","offenderPublicId":"1","reason":"cheatOrHackInfo"}"""),
        (() => Client.ReportAbuse(_one, null, new()
        {
            ["text"] = "rude",
        }), """reportAbuse {"userId":"me","offenderPublicId":"1","metadata":{"text":"rude"}}"""),
        (() => Client.MockServerDate(3), """changeServerDatePlease {"day":3}"""),
        (() => Client.ResetServerDate(), "resetServerDatePlease {}"),
        (() => Client.SkipCheckinDayCheat(2), """skipCheckinDayPlease {"userId":"me","days":2}"""),
        (() => Client.RuPurchaseCanclePlease("m"), """ruPurchaseCanclePlease {"userId":"me","mailId":"m"}"""),
        (() => Client.ClearBotFlag("x7"), """clearBotFlag {"userId":"public","answer":"x7"}"""),
        (() => Client.MarkUserEmailAsRead(_one, true), """markEmailAsRead {"userId":"me","emailId":"1","hasAnnex":true}"""),
    ];

    /// <summary>
    /// The whole text is compared, so the order of the keys counts as well as their values. A new
    /// operation needs only a new entry in the table.
    /// </summary>
    [Fact]
    public void EachOperationSendsWhatTheServerExpects()
    {
        // The operations need a connection and a user. The currencies set below are the 900 and 40
        // that the table expects; entries far apart rely on the 40, so no operation before them
        // may change the balance.
        SignIn();
        var profile = App.UserProfile!;
        (profile.SoftCurrency, profile.HardCurrency) = (900, 40);
        // SyncActivityLogs is called with null and is expected to send these logs of the profile
        // instead.
        profile.ActivityLogs =
            new() { activityLogs = new() { ["hardDiscount"] = [new() { startAt = "2026-01-01", enableByPayer = true }] } };
        // Profile and connection are shared by all entries, so what one operation changes is seen
        // by those after it.
        foreach (var (operation, sent) in _cases)
        {
            // Longer placeholders go first: if TECH were replaced before TANKTECH, 5 tech points
            // would turn it into "TANK5". The values are read anew for each entry and before its
            // operation runs, so they are those the request should start from.
            var expected = sent.Replace("TANKTECH", $"{profile.EquippedTankTechPoints}").Replace("TECH", $"{profile.TechPoints}")
                .Replace("TANK", $"{profile.EquippedTankId}").Replace("FUEL", $"{profile.Energy}");
            // Only starts the request; its task is ignored, since the test looks at what arrives.
            operation();
            // A request may leave some frames after the call, and Sent needs one that has already
            // arrived.
            FramesUntil(() => Handler.Requests.Count > 0);
            // Sent has already removed the common keys and put "me" for the private id. Here the
            // public id becomes "public", and then the ids shrink, so that
            // "clanId":"00000000-0000-0000-0000-000000000002" reads "clanId":"2".
            Assert.Equal(
                expected, Sent().Replace(profile.PublicId.ToString(), "public").Replace("00000000-0000-0000-0000-00000000000", ""));
            // Leaves time for the empty answer to be handled before the next operation, as some
            // requests wait for the one before. A second request from the same operation would
            // arrive meanwhile and be taken for the next entry's, which then fails.
            Frames(3);
        }
    }
}
