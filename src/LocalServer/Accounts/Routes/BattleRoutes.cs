using System.Security.Cryptography;
using System.Text;
using System.Text.Json.Nodes;
using Duskroll.Players.Records;
using Duskroll.Server.Routes;

namespace Duskroll.LocalServer.Accounts.Routes;

/// <summary>Battle results, tournaments, and the search for a battle.</summary>
public static partial class BattleRoutes
{
    private const int PaidOfflineADay = 3;

    /// <summary>Minimum time between two offline battles, with the way there and back.</summary>
    private static readonly TimeSpan _shortestOffline = TimeSpan.FromMinutes(1);

    /// <summary>Credits an offline battle. Idempotent, because the game repeats the request when the response is lost.</summary>
    [Route(MetagameHandler.OfflineMatchEnded)]
    public static void OfflineMatchEnded(Player player, JsonObject result)
    {
        var (known, told) = (player.Account.Offline, Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(Json.Text(result)))));
        if (Json.Read<UniqueId?>(result["playerId"]) != player.User.id)
            throw new Refusal("Somebody else has fought this battle");
        if (told == known.LastResult)
        {
            // Two battles without any events have the same hash. The game has then counted pay for the second one, and has to fetch the
            // profile.
            player.Account.HasToFetch = true;
            return;
        }
        if (player.Now - known.Last < _shortestOffline)
            throw new Refusal("Nobody fights that fast");
        var battle = Json.Read<BattleResult>(result["results"]) ?? throw new Refusal("The battle has no result");
        if (battle.tournamentId != UniqueId.Empty)
            throw new Refusal("Cups are fought online");
        battle.Cap();
        // Only one mode can be played offline, so the result doesn't name it.
        battle.Mode = player.Data.OfflineBattle.Mode;
        if (known.Last.Date != player.Now.Date)
            known.PaidToday = 0;
        var isPaid = known.PaidToday < PaidOfflineADay;
        (known.Last, known.LastResult, known.PaidToday) = (player.Now, told, known.PaidToday + (isPaid ? 1 : 0));
        player.Credit(battle, isPaid ? Player.Wage.All : Player.Wage.Nothing);
        // The game has counted a part of this itself, and learns the rest from the profile.
        player.Account.HasToFetch = true;
    }

    /// <summary>Starts matchmaking. The battle is announced by a push message.</summary>
    [Route(MetagameHandler.GetRoomServer)]
    public static JsonObject FindMatch(Player player, AccountServer server, UniqueId modeId, int energy, UniqueId mapId = default)
    {
        var mode = player.User.playModes?.Exists(offered => offered.modeId == modeId) == true ? player.Data.Modes.Get(modeId) : null;
        player.RequireBattle(mode ?? throw new Refusal("This mode isn't offered"), energy);
        server.Matches.Search(player, mode, player.RequirePlays(mode, mapId));
        return SearchStarted();
    }

    /// <summary>Response to every request that starts matchmaking.</summary>
    private static JsonObject SearchStarted() => new() { ["success"] = true, ["jid"] = UniqueId.Generate().ToString() };

    [Route(BattleHandler.IsFighting)]
    public static JsonObject IsFighting(Player player) =>
        new() { ["isFighting"] = player.CanComeBack, ["isRefunded"] = player.Account.IsLastBattleRefunded };

    [Route(MetagameHandler.GetBattleHistory)]
    public static UserBattleHistory GetBattleHistory(Player player, AccountServer server, UniqueId userPublicId) =>
        new() { battleHistories = (server.Find(userPublicId) ?? throw new Refusal("Nobody has this id")).Battles };

    /// <summary>Rooms run on the machine that the player is connected to. Unless that is his own, the region has its address as its
    /// name.</summary>
    [Route(MetagameHandler.GetRoomAvailableRegions)]
    public static Dictionary<string, List<string>> GetRoomAvailableRegions(Client client) =>
        new() { [client.IsOnThisMachine ? "Local" : client.ServerAddress] = [client.ServerAddress] };

    /// <summary>Multiplies the last battle's score and its count for the level, as configured; never silver. A late request names the
    /// battle, and changes nothing when that was multiplied already or followed by another one.</summary>
    [Route(UserHandler.GetExtraBattleReward)]
    public static JsonObject GetExtraBattleReward(
        Player player, AccountServer server, UniqueId adid, int scoreToGive, UniqueId battleId = default)
    {
        var place = player.Account.CreditedBattles.IndexOf(battleId);
        if (place > 0 || (place == 0 && player.Account.ScoreToDouble == null))
            return Totals(player);
        // The battle's report may still be on its way.
        if (player.Account.ScoreToDouble is not { } score || (place < 0 && battleId != UniqueId.Empty))
            throw new NotYet("There is no battle to be doubled");
        if (scoreToGive < 0 || scoreToGive > score)
            throw new Refusal("The battle didn't bring that much");
        // For this placement, the configured gold is a price instead of a reward.
        player.PayGold(player.CountView(adid, doublesBattle: true).CurrencyReward.HardCurrency);
        player.Account.ScoreToDouble = null;
        for (var times = server.Configuration.Values.activity?.extraBattleRewardMultiple ?? 2; times > 1; times--)
        {
            player.AddBattle();
            player.AddScore(scoreToGive);
        }
        return Totals(player);
    }

    [Route(TournamentHandler.GetTournaments)]
    public static UserTournaments GetTournaments(Player player) => new() { tournaments = player.Account.Cups };

    [Route(TournamentHandler.EnterTournament)]
    public static UserTournament EnterTournament(Player player, UniqueId tournamentId) => player.Cups.Enter(tournamentId);

    /// <summary>Never refused: the response says when nothing was won.</summary>
    [Route(TournamentHandler.CollectTournamentReward)]
    public static JsonObject CollectTournamentReward(Player player, UniqueId tournamentId) =>
        new() { ["chestRewards"] = Json.Write(player.Cups.Collect(tournamentId)) };

    [Route(TournamentHandler.GetRoomServer)]
    public static JsonObject FindTournamentMatch(Player player, AccountServer server, UniqueId tournamentId, int expectedEnergy)
    {
        var cup = player.Cups.Require(tournamentId);
        var mode = player.Data.Modes.First(mode => mode.Tournament == cup);
        player.RequireBattle(mode, expectedEnergy);
        server.Matches.Search(player, mode, player.RequirePlays(mode));
        return SearchStarted();
    }

    private static JsonObject Totals(Player player) => new()
    {
        ["user"] = new JsonObject { ["totalBattles"] = player.User.totalBattles, ["totalScore"] = player.User.totalScore },
    };
}
