using System.Security.Cryptography;
using System.Text;
using System.Text.Json.Nodes;
using Duskroll.Players.Records;
using Duskroll.Server.Routes;

namespace Duskroll.LocalServer.Accounts.Routes;

/// <summary>What becomes of battles, and where they can be fought.</summary>
public static class BattleRoutes
{
    private const int PaidOfflineADay = 3;

    /// <summary>With the way there and back even the shortest one takes as long.</summary>
    private static readonly TimeSpan _shortestOffline = TimeSpan.FromMinutes(1);

    /// <summary>A battle that was fought without a server. When its answer gets lost it is told again.</summary>
    [Route(MetagameHandler.OfflineMatchEnded)]
    public static void OfflineMatchEnded(Player player, JsonObject result)
    {
        var (known, told) = (player.Account.Offline, Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(Json.Text(result)))));
        if (Json.Read<UniqueId?>(result["playerId"]) != player.User.id)
            throw new Refusal("Somebody else has fought this battle");
        if (told == known.LastResult)
        {
            // Two battles in which nothing happened look the same, too. Then his game has paid him for the second one.
            player.Account.HasToFetch = true;
            return;
        }
        if (player.Now - known.Last < _shortestOffline)
            throw new Refusal("Nobody fights that fast");
        var battle = Json.Read<BattleResult>(result["results"]) ?? throw new Refusal("The battle has no result");
        if (battle.tournamentId != UniqueId.Empty)
            throw new Refusal("Cups are fought online");
        battle.Cap();
        // The result doesn't tell which one it was: there is only one that can be fought without a server.
        battle.Mode = player.Data.OfflineBattle.Mode;
        if (known.Last.Date != player.Now.Date)
            known.PaidToday = 0;
        var isPaid = known.PaidToday < PaidOfflineADay;
        (known.Last, known.LastResult, known.PaidToday) = (player.Now, told, known.PaidToday + (isPaid ? 1 : 0));
        player.Credit(battle, isPaid ? Player.Wage.All : Player.Wage.Nothing);
        // The game has counted some of it already, and what it can't count it learns from here.
        player.Account.HasToFetch = true;
    }

    /// <summary>Begins the search for a battle. The battle itself comes as a push.</summary>
    [Route(MetagameHandler.GetRoomServer)]
    public static JsonObject GetRoomServer(Player player, AccountServer server, UniqueId modeId, int energy, UniqueId mapId = default)
    {
        var mode = player.User.playModes?.Exists(offered => offered.modeId == modeId) == true ? player.Data.Modes.Get(modeId) : null;
        player.RequireBattle(mode ?? throw new Refusal("This mode isn't offered"), energy);
        server.Matches.Seek(player, mode, player.RequirePlays(mode, mapId));
        return Seeking();
    }

    /// <summary>The answer to every wish for a battle that was taken up.</summary>
    internal static JsonObject Seeking() => new() { ["success"] = true, ["jid"] = UniqueId.Generate().ToString() };

    [Route(BattleHandler.IsFighting)]
    public static JsonObject IsFighting(Player player) => new() { ["isFighting"] = player.CanComeBack };

    [Route(MetagameHandler.GetBattleHistory)]
    public static UserBattleHistory GetBattleHistory(Player player, AccountServer server, UniqueId userPublicId) =>
        new() { battleHistories = (server.Find(userPublicId) ?? throw new Refusal("Nobody has this id")).Account.Battles };

    /// <summary>The rooms are on the machine that the player has found already.</summary>
    [Route(MetagameHandler.GetRoomAvailableRegions)]
    public static Dictionary<string, List<string>> GetRoomAvailableRegions(Client client) => new() { ["Local"] = [client.LocalAddress] };

    /// <summary>Counts the last battle as often as is promised, for score and level; silver is never doubled. Who asks late names the
    /// battle: what was counted already, or has had another battle after it, stays as it is.</summary>
    [Route(UserHandler.GetExtraBattleReward)]
    public static JsonObject GetExtraBattleReward(
        Player player, AccountServer server, UniqueId adid, int scoreToGive, UniqueId battleId = default)
    {
        var place = player.Account.CreditedBattles.IndexOf(battleId);
        if (place > 0 || (place == 0 && player.Account.ScoreToDouble == null))
            return Totals(player);
        // The battle's own report may still be on its way.
        if (player.Account.ScoreToDouble is not { } score || (place < 0 && battleId != UniqueId.Empty))
            throw new NotYet("There is no battle to be doubled");
        if (scoreToGive < 0 || scoreToGive > score)
            throw new Refusal("The battle didn't bring that much");
        // What other places pay is the price here.
        player.PayGold(player.CountView(adid, doublesBattle: true).CurrencyReward.HardCurrency);
        player.Account.ScoreToDouble = null;
        for (var times = server.Configuration.Values.activity?.extraBattleRewardMultiple ?? 2; times > 1; times--)
        {
            player.AddBattle();
            player.AddScore(scoreToGive);
        }
        return Totals(player);
    }

    private static JsonObject Totals(Player player) => new()
    {
        ["user"] = new JsonObject { ["totalBattles"] = player.User.totalBattles, ["totalScore"] = player.User.totalScore },
    };
}
