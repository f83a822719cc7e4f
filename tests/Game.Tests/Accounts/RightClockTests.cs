/*
 * Checks that the server's clock corrections leave a player with a right clock alone. The long
 * test plays random steps on two accounts through Do: _player is treated as usual, while _model
 * has its LastSeen erased after each access, so there is no earlier time to correct by. After
 * every step Describe turns both accounts into text, and the texts must be equal. Pass moves the
 * clock for both, and _last holds the time that Do needs to date late battle reports for the
 * model. The second test follows one account through a fixed sequence around the end of a service
 * order.
 */
using System.Text.Json;
using System.Text.RegularExpressions;
using Duskroll.Events;
using Duskroll.LocalServer.Accounts;

namespace Duskroll.Tests.Accounts;

/// <summary>The corrections for wrong clocks must not affect players whose clock is right.</summary>
public sealed partial class RightClockTests : AccountServerTest
{
    /// <summary>
    /// Unit of the pause after each step, which is 1 to 59 times as long: 5 seconds to 4:55
    /// minutes.
    /// </summary>
    private static readonly TimeSpan _shortest = TimeSpan.FromSeconds(5);

    private UniqueId _player, _model;

    /// <summary>Time of the last change to both players.</summary>
    private DateTime _last;

    /// <summary>Random play, breaks, journeys, purchases and late battle reports. A second player does the same without any clock
    /// correction, and both accounts must stay equal.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(14)]
    [InlineData(26)]
    public void HeHasWhatHeWouldHaveWithoutAllThat(int seed)
    {
        Time.Offset += new DateTime(2026, 1, 7, 18, 0, 0) - Server.Now;
        SignIn();
        _player = Profile.Id;
        SignIn();
        _model = Profile.Id;
        // The server pushes new events to connected clients, which would count as the player's activity.
        Client.Disconnect();
        // Besides giving both accounts the same start, this first Do sets _last, which later
        // battle reports are compared with.
        Do(static player =>
        {
            player.AddScore(150);
            player.User.levelId = Data.PlayerLevels[^1].UniqueId;
            player.User.hardCurrency = 100_000;
            player.User.finishedChestsTutorial = true;
            player.User.totalBattles = 100;
        });
        var (random, steps) = (new Random(seed), new List<string>());
        Do(player => player.Server.Legions.Found(player, player.User.id == _player ? "First Column" : "Second Column", 2, new()
        {
            icon = new() { background = Data.ClanBadgeBackgrounds[0].UniqueId, pattern = Data.ClanBadgePatterns[0].UniqueId },
            minimumRank = Data.Ranks[0].UniqueId,
        }));
        for (var step = 0; step < 400; step++)
        {
            // The numbers 13 to 15 have no case of their own and lead to a battle, as does 11 in
            // nine of ten draws, so battles are the most frequent step.
            var what = random.Next(16);
            var number = random.Next(1, 9);
            steps.Add($"{Server.Now:MM-dd HH:mm:ss} {what} {number}");
            switch (what)
            {
                case 0:
                    Pass(TimeSpan.FromMinutes(random.Next(10, 3000)));
                    break;
                case 1:
                    Pass(random.Next(12) == 0 ? TimeSpan.FromDays(random.Next(5, 200)) : TimeSpan.FromHours(random.Next(5, 30)));
                    break;
                case 2:
                    // Moves to a few seconds before or after midnight.
                    var midnight = random.Next(2) == 0 ? Player.NextMonday(Server.Now) : Server.Now.Date.AddDays(1);
                    Pass(midnight.AddSeconds(random.Next(-40, 20)) - Server.Now);
                    break;
                case 3:
                    Do(player => player.AddVipTime(TimeSpan.FromDays(number)));
                    break;
                case 4:
                    // Shortens a running VIP time by 2.4 hours times the number, for example 12
                    // hours for 5, and otherwise grants that many days.
                    Do(player => player.AddVipTime(TimeSpan.FromDays(player.HasVip ? -0.1 * number : number)));
                    break;
                case 5:
                    Do(player => player.Rent(Data.Patterns[number % Data.Patterns.Count]));
                    break;
                case 6:
                    // Adds to the end if it is still ahead, and otherwise counts from now, so an
                    // expired period isn't continued.
                    Do(player => player.User.freeEnergyEndingDate = (player.User.freeEnergyEndingDate is { } end && end > player.Now
                        ? end
                        : player.Now).AddHours(number));
                    break;
                case 7:
                    // Even numbers give positive offsets and odd ones negative: 4 becomes 240 and
                    // 3 becomes -180.
                    Do(player => player.UseTimeZone(60 * number * (number % 2 == 0 ? 1 : -1)));
                    break;
                case 8:
                    Do(static player => player.AddLoginPoints());
                    Do(static player => player.CheckIn.CollectToday());
                    break;
                case 9:
                    Do(static player =>
                    {
                        foreach (var mission in player.Missions.missions!.Values)
                            mission.progress = mission.targetValue;
                    });
                    break;
                case 10:
                    Do(static player => player.PayFormerMissions());
                    break;
                case 11 when random.Next(10) == 0:
                    RestartServer();
                    break;
                case 12:
                    // The room reports the battle later.
                    var ended = Server.Now;
                    // A third of the reports are delayed by less than 90 seconds, the others by up
                    // to almost 28 hours, which often takes them past midnight.
                    Pass(TimeSpan.FromSeconds(random.Next(3) == 0 ? random.Next(5, 90) : random.Next(60, 100_000)));
                    // In half of the cases the player is active between the battle's end and its
                    // report, so _last is later than the time reported.
                    if (random.Next(2) == 0)
                        Do(static player => player.CheckIn.Show());
                    Pass(TimeSpan.FromSeconds(random.Next(0, 30)));
                    steps.Add($"  told {Server.Now:MM-dd HH:mm:ss} seen {_last:MM-dd HH:mm:ss}");
                    Do(Fight, ended);
                    break;
                default:
                    Do(Fight);
                    break;
            }
            Pass(_shortest * random.Next(1, 60));
            // The empty change opens both accounts at the current time, so that neither is
            // compared in an older state.
            Do(static _ => { });
            var (his, models) = (Describe(_player), Describe(_model));
            Assert.True(his == models, $"{string.Join("\n", steps.TakeLast(12))}\n{Server.Now}\n{Differences(his, models)}");

            void Fight(Player player) => player.Credit(
                new() { win = true, score = 60 * number, kills = number, shotsFired = 20, shotsOnTarget = 10 }, Player.Wage.All);
        }
    }

    /// <summary>The player buys the second row of a service order that has just begun. Then a room reports a battle that ended before
    /// midnight.</summary>
    [Fact]
    public void WhatANewDayHasBegunIsntEndedByABattleOfTheDayBefore()
    {
        SignIn();
        var end = default(DateTime);
        Change(static player =>
        {
            player.AddScore(150);
            player.User.levelId = Data.PlayerLevels[^1].UniqueId;
        });
        // Keeps the end of the current order, from which all times below are counted.
        Change(player => end = player.MilitaryOrders.Find(Activity.MilitaryMeritCategory_0)!.endDate);
        Pass(end.AddSeconds(-30) - Server.Now);
        // The result isn't needed. What counts is that the account is opened 30 seconds before the
        // order ends.
        Kept();
        Pass(TimeSpan.FromSeconds(40));
        Change(static player => player.MilitaryOrders.Find(Activity.MilitaryMeritCategory_0)!.hasExtraRewards = true);
        // The battle ended 20 seconds before the order did, after the last visit but 30 seconds
        // before the purchase. Crediting it must not bring the old order back or replace the new
        // one.
        Use(Profile.Id, static player => player.Credit(new() { score = 10 }, Player.Wage.All), end.AddSeconds(-20));
        Pass(TimeSpan.FromMinutes(1));
        Change(static player => Assert.True(player.MilitaryOrders.Find(Activity.MilitaryMeritCategory_0)!.hasExtraRewards));
    }

    /// <summary>
    /// Compares the texts line by line at the same position. Lines marked - are the player's, those
    /// marked + the model's.
    /// </summary>
    private static string Differences(string one, string other) =>
        string.Join("\n", one.Split('\n').Zip(other.Split('\n')).Where(static pair => pair.First != pair.Second)
            .Select(static pair => $"- {pair.First}\n+ {pair.Second}"));

    private void Pass(TimeSpan time) => Time.Offset += time;

    private void Do(Action<Player> change, DateTime happened = default)
    {
        LeaveContext();
        Use(_player, change, happened);
        // The model can't rely on a correction, so a report older than _last is dated to _last by
        // hand. If a battle ended at 10:00 and the players were seen at 10:05, the player's change
        // gets 10:00 and the model's 10:05.
        Use(_model, player =>
        {
            change(player);
            player.Account.LastSeen = default;
        }, happened == default || happened > _last ? happened : _last);
        // A report older than the last change leaves _last as it is. A newer one sets it to the
        // battle's end, not to the time of the report.
        if (happened == default)
            _last = Server.Now;
        else if (happened > _last)
            _last = happened;
    }

    /// <summary>
    /// Blocks until the server has carried out the change, and rethrows its exceptions into the
    /// test.
    /// </summary>
    private void Use(UniqueId id, Action<Player> change, DateTime happened) => Server.Use(id, player =>
    {
        change(player);
        return true;
    }, happened).AsTask().GetAwaiter().GetResult();

    private string Describe(UniqueId id)
    {
        var told = "";
        LeaveContext();
        Server.Use(id, player =>
        {
            var (account, user) = (player.Account, player.User);
            // The updates of the missions are compared by day, not by time. Missing missions count
            // as the default date.
            object?[] parts =
            [
                user.vipEndingDate, user.freeEnergyEndingDate, user.activePatternId, user.patterns, user.leagueId,
                user.subLeague, user.leagueScore, user.nextLeagueReset, user.previousLeague, user.vipPoints, user.lastLoginDate,
                user.nextEnergy, user.luckDrawStates, account.CheckIn, account.PiggyBank.bankLoad, account.PiggyBank.expiredBanksCount,
                player.Savings.Pack!.level, player.Savings.Pack.pointsAccumulated, account.Merits, account.Coins,
                account.ClanWeeks, account.PrizedWeeks, player.DayOf(account.Missions?.lastUpdate ?? default),
                player.DayOf(account.FormerMissions?.lastUpdate ?? default), account.TimeZone, account.DaysEarlier,
                user.medals,
            ];
            told = string.Join("\n", parts.Select(part => JsonSerializer.Serialize(part, AccountFile.Form)));
            // Reading goes through Server.Use too, so the model's LastSeen is erased here as well
            // as in Do.
            if (id == _model)
                account.LastSeen = default;
            return true;
        }).AsTask().GetAwaiter().GetResult();
        // Ids may differ between the two accounts, so each is replaced by a number in order of
        // first appearance. The ids a, b, a become #0, #1, #0, which still shows where the same id
        // recurs.
        var ids = new Dictionary<string, int>();
        return Ids().Replace(told, match => $"#{(ids.TryGetValue(match.Value, out var known) ? known : ids[match.Value] = ids.Count)}");
    }

    /// <summary>
    /// Matches 32 hexadecimal digits with or without the hyphens of a GUID, and runs of 24 to 32
    /// lower-case ones.
    /// </summary>
    [GeneratedRegex("[0-9a-fA-F]{8}-?[0-9a-fA-F]{4}-?[0-9a-fA-F]{4}-?[0-9a-fA-F]{4}-?[0-9a-fA-F]{12}|[0-9a-f]{24,32}")]
    private static partial Regex Ids();
}
