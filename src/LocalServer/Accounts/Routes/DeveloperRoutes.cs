/*
 * Lets developers shift dates, fill missions, and grant purchases or tokens. Each route goes
 * through Allow before it changes anything, so on an ordinary server the request ends in a refusal
 * with no effect. The calendar routes move the time of the whole server, while the others change
 * only the player who asks. A new route has to call Allow first as well.
 */
using System.Text.Json.Nodes;
using Duskroll.Players.Records;
using Duskroll.Server.Routes;

namespace Duskroll.LocalServer.Accounts.Routes;

/// <summary>Requests for trying things out. Refused unless the server is set up for developers.</summary>
public static class DeveloperRoutes
{
    /// <summary>Moves the calendar ahead, for all players.</summary>
    [Route(MetagameHandler.ChangeServerDatePlease)]
    public static void ChangeServerDate(Player player, AccountServer server, int day) =>
        Allow(server).MoveCalendar(server.Ahead + TimeSpan.FromDays(day));

    /// <summary>
    /// The default TimeSpan is zero, so the calendar is no longer ahead at all.
    /// </summary>
    [Route(MetagameHandler.ResetServerDatePlease)]
    public static void ResetServerDate(Player player, AccountServer server) => Allow(server).MoveCalendar(default);

    /// <summary>Undoes the last change.</summary>
    [Route(MetagameHandler.RollbackServerDatePlease)]
    public static void RollbackServerDate(Player player, AccountServer server) => Allow(server).MoveCalendar(server.FormerlyAhead);

    [Route(MetagameHandler.SkipCheckinDayPlease)]
    public static void SkipCheckinDay(Player player, AccountServer server, int days)
    {
        Allow(server);
        // Called for its effect, not its result: the next line relies on Account.CheckIn being
        // there.
        player.CheckIn.Show();
        // An earlier start makes more days seem to have passed: a start on the 10th with days 2
        // becomes the 8th.
        player.Account.CheckIn!.Start = player.Account.CheckIn.Start.AddDays(-days);
    }

    [Route(MetagameHandler.SetNewPlayerScroeExpiredPlease)]
    public static void EndLevelGifts(Player player, AccountServer server)
    {
        Allow(server);
        // From now on CareerRoutes.GetNewPlayerScoreActivity reports the activity as not enabled,
        // whatever its dates say.
        player.Account.HasNoLevelGifts = true;
    }

    /// <summary>Gives the player all missions of his level at once.</summary>
    [Route(MetagameHandler.DebugAllMission)]
    public static void ShowAllMissions(Player player, AccountServer server)
    {
        Allow(server);
        // Replaces the whole set, so progress on the former missions is lost. The keys are the
        // missions' ids as text.
        player.Missions.missions = player.Data.Missions.Where(mission => mission.IsFor(player.Level.Level)).ToDictionary(
            mission => mission.UniqueId.ToString(),
            mission => new DailyMissions.DailyMission
            {
                missionId = mission.UniqueId, targetValue = mission.Goal, isEvent = mission.IsEvent,
            });
    }

    /// <summary>Grants a pack as if it had been paid for, and mails a receipt.</summary>
    [Route(MetagameHandler.RuPurchasePlease)]
    public static void Purchase(Player player, AccountServer server, UniqueId itemId)
    {
        Allow(server);
        // Refuses both an unknown pack and one that has no IapId.
        var product = player.Data.Packs.Get(itemId)?.BaseStoreInfo.IapId ?? throw new Refusal("It isn't sold for money");
        // One id serves twice: as part of the payment's name, which makes each test purchase
        // distinct, and as the letter's emailId, by which CancelPurchase finds it.
        var receipt = UniqueId.Generate();
        player.BuyForMoney(product.ToString(), $"developers/{receipt}");
        player.Letters.Insert(0, new() { emailId = receipt, title = product.Name, body = product.ToString(), startTime = player.Now });
    }

    /// <summary>Removes the receipt of a test purchase. The player keeps the goods.</summary>
    [Route(MetagameHandler.RuPurchaseCanclePlease)]
    public static void CancelPurchase(Player player, AccountServer server, UniqueId mailId)
    {
        Allow(server);
        // RemoveAll returns how many letters went, so zero means that no letter had this id.
        if (player.Letters.RemoveAll(letter => letter.emailId == mailId) == 0)
            throw new Refusal("There is no such receipt");
    }

    /// <summary>Moves the player's military orders ahead.</summary>
    [Route(MetagameHandler.OffsetMilitaryMerit)]
    public static JsonObject OffsetMilitaryMerit(Player player, AccountServer server, int category, int days)
    {
        Allow(server);
        // Days add up over requests: 3 and then 4 put the orders 7 days ahead. CatchUp follows, so
        // that the answer already reflects the shift.
        player.Account.OrderDaysAhead += days;
        player.CatchUp();
        return EventRoutes.GetMilitaryMerit(player, category);
    }

    [Route(UserHandler.GiveMeSomeTokenPlease)]
    public static void GiveTokens(Player player, AccountServer server, UniqueId tokenId, int amount)
    {
        Allow(server);
        player.AddTokens(tokenId, amount);
    }

    /// <summary>
    /// Returns the server it was given, so that a route can check and act in one expression; the
    /// exception keeps the chained call from running.
    /// </summary>
    private static AccountServer Allow(AccountServer server) =>
        server.IsForDevelopers ? server : throw new Refusal("Only developers can ask for this");
}
