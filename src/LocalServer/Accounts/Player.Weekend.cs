using Duskroll.Battle.Net;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Players.Records;

namespace Duskroll.LocalServer.Accounts;

// The weekend bonus for the best of a battle.
public sealed partial class Player
{
    /// <summary>Grants the bonus of the week in which the last battle was fought: its bundle, or once more the kind of pay that it doubles.
    /// <paramref name="shown"/> is what the game has shown, limited to what the battle paid.</summary>
    public void ClaimWeekend(Email.Annex shown)
    {
        if (server.Configuration.Values.activity?.resourcesActivity is not { conditions: { } best } activity
            || Account.LastPay is not { } last
            || activity.activeIsoWeekDays?.Contains(IsoDayOf(last.Day)) != true || last.Better >= (last.IsTeams ? best.group : best.single)
                || User.totalBattles < Activity.BattlesBeforeWeekends)
            throw new Refusal("There is nothing to be had");
        Account.LastPay = null;
        var week = WeekOf(last.Day);
        Grant(Activity.GetFixedReward(activity, week) ?? Activity.PickKind(Activity.GetDoubledKind(activity, week), new()
        {
            softCurrency = Math.Clamp(shown.softCurrency, 0, last.Pay.softCurrency),
            score = Math.Clamp(shown.score, 0, last.Pay.score),
            localTechTreePoints = Math.Clamp(shown.localTechTreePoints, 0, last.Pay.localTechTreePoints),
        }));
    }

    private static int IsoDayOf(DateTime day) => day.DayOfWeek == DayOfWeek.Sunday ? 7 : (int)day.DayOfWeek;

    /// <summary>Pays for a battle, and remembers the amounts.</summary>
    private void RememberPay(MatchReport battle, MatchReport.Entry own, Action pay)
    {
        var tank = FindFought(own.TankId);
        var (silver, score, points) = (User.softCurrency, User.totalScore, tank?.techTreePoints ?? 0);
        pay();
        Account.LastPay = new()
        {
            Pay = new()
            {
                softCurrency = User.softCurrency - silver, score = User.totalScore - score,
                localTechTreePoints = (tank?.techTreePoints ?? 0) - points,
            },
            Better = battle.Players.Count(
                other => other.Info.Team == own.Info.Team && other.Info.BattlefieldRank < own.Info.BattlefieldRank),
            IsTeams = own.Info.Team != GameTeam.None,
            Day = Now,
        };
    }
}
