using System.Collections;
using Duskroll.Data;

namespace Duskroll.Battle.Net;

// Bots fill seats until players take them.
public sealed partial class TankNetworkManager
{
    /// <summary>No player gets his first tank in the last seconds of a match.</summary>
    private const int SecondsOfLastChance = 30;

    /// <summary>Fills the match with bots at increasing intervals, and keeps it filled. Without respawn it is filled only once.</summary>
    public IEnumerator SpawnBots()
    {
        StatsController?.IsFilling = true;
        while (!_isMatchOver && MatchInfo?.Config is { BotsDisabled: false } config)
        {
            var wait = GameRules?.WaitTimeSeconds ?? 0;
            var interval = wait > 0 ? (float)wait / (MaxCount - 1) : config.BotsMaxSpawnInterval;
            var bots = BotsCount;
            yield return Wait.Seconds(Math.Clamp(bots * bots, 0, interval));
            if (Count + CountAwaited() < MaxCount)
                ServerAddBot();
            else if (StatsController != null && Count >= MaxCount)
                break;
            else
                yield return Wait.Seconds(1);
        }
        StatsController?.IsFilling = false;
    }

    /// <summary>Removes bots after a player has joined. For a player who rejoins, a bot with a low score goes.</summary>
    public void CheckNeedRemoveBot(bool isBack = false)
    {
        if (!HasBots)
            return;
        if (GameRules is { IsTeams: true })
        {
            ServerRemoveBotTeam(GameTeam.A, CountTanks(GameTeam.A) - MaxTeamCount, isBack);
            ServerRemoveBotTeam(GameTeam.B, CountTanks(GameTeam.B) - MaxTeamCount, isBack);
        }
        else if (Count > MaxCount)
        {
            ServerRemoveBot(isBack);
        }
    }

    /// <summary>Removes the bot with the most health, so that nobody loses a kill.</summary>
    public void ServerRemoveBot(bool isBack = false) => RemoveBot(FindSpare(ValidBots, isBack));

    public void ServerRemoveBotTeam(GameTeam team, int amount, bool isBack = false)
    {
        for (; amount > 0; amount--)
            RemoveBot(FindSpare(ValidBots.Where(bot => bot.TankController!.Team == team), isBack));
    }

    public void RemoveBot(Client? bot)
    {
        if (bot == null)
            return;
        Log.Info($"Removed bot {bot.PlayerId}");
        if (bot.TankController.Exists())
            Unspawn(bot.TankController.Object);
        SpawnedOnServer.Remove(bot.PlayerId);
        StatsController?.Remove(bot.PlayerId);
    }

    public void RemoveAllBots()
    {
        foreach (var bot in SpawnedOnServer.Values.Where(client => client.IsBot).ToList())
            RemoveBot(bot);
    }

    /// <summary>True when a player can't get his first tank any more: he has watched the match, it is about to end, or, without respawn, no
    /// bot of his team is left to replace.</summary>
    private bool IsTooLate(MatchSeat seat) => _matchStarted
        && Participants.FirstOrDefault(client => client.Seat == seat)?.Participation is not { HasBegun: true } and var stay
        && (stay is { HasWatched: true } || Utils.FindTypeTag<GameStatus>()!.GameTime < SecondsOfLastChance
            || (StatsController is { IsFilling: false } lives && (lives.IsDecided || !ValidBots.Any(bot =>
                bot.TankController!.IsAlive && bot.UserProfile.Team == Seats.TeamOf(seat)))));

    private static Client? FindSpare(IEnumerable<Client> bots, bool isBack) =>
        bots.MaxBy(bot => (isBack ? -bot.UserProfile.Stats.Score : 0, bot.TankController!.EnergyRatio));

    private int CountTanks(GameTeam team) => SpawnedOnServer.Values.Count(client => client.IsValid && client.TankController!.Team == team);
}
