using System.Globalization;
using Duskroll.Career;
using Duskroll.Events;

namespace Duskroll.LocalServer.Accounts;

// The weekly league. Battles earn points, and the end of the week pays for the player's place among all. Players rise by at most one league
// a week, and never fall.
public sealed partial class Player
{
    private static readonly DateTime _firstMonday = new(1970, 1, 5, 0, 0, 0, DateTimeKind.Utc);

    /// <summary>Ten years. A player who stays away for longer may be paid for a better place than he had, since those before him are
    /// forgotten.</summary>
    private const int WeeksKept = 520;

    internal int LeagueScore => int.TryParse(User.leagueScore, CultureInfo.InvariantCulture, out var score) ? score : 0;

    /// <summary>Week number that doesn't restart at New Year: the game finds last week by subtracting one.</summary>
    public static int LeagueWeekOf(DateTime date) => (date.Date - _firstMonday).Days / 7;

    public static DateTime MondayOf(int leagueWeek) => _firstMonday.AddDays(7 * leagueWeek);

    /// <summary>Name of the group in which the players of a league compete in one week.</summary>
    public static string GroupOf(LeagueData league, int week) =>
        string.Create(CultureInfo.InvariantCulture, $"{league.Name.ToLowerInvariant()}:1:{week}");

    /// <summary>Puts the player into his league's group of the running week.</summary>
    public void EnterLeagueWeek()
    {
        User.leagueScore = "0";
        EnterGroup();
    }

    internal void EnterGroup()
    {
        (User.nextLeagueReset, User.resourcesActivityWeek) = (NextMonday(Now), WeekOf(Now));
        User.subLeague = GroupOf(League, LeagueWeekOf(Now));
    }

    private void EndLeagueWeek()
    {
        if (Now < User.nextLeagueReset)
            return;
        var week = LeagueWeekOf(User.nextLeagueReset!.Value) - 1;
        var place = LeagueScore > 0 ? server.Standings.FindInWeek(User.publicId, week)?.Place ?? 0 : 0;
        (User.previousLeague, Account.FormerSubLeague, Account.FormerLeagueScore) = (User.leagueId, User.subLeague, User.leagueScore);
        Medals.RemoveAll(id => Data.Medals.Get(id) is { ResetByLeague: true });
        // The week may have been paid before, by a clock that was wrong.
        var isPaid = Account.PrizedWeeks.ContainsKey(week);
        foreach (var prize in Data.TournamentRewards.Where(prize => prize.IsFor(place)))
        {
            User.hardCurrency += isPaid ? 0 : prize.HCReward;
            AddMedal(prize.Medal);
            Account.PrizedWeeks[week] = LeagueScore;
        }
        foreach (var old in Account.PrizedWeeks.Keys.Where(old => old < LeagueWeekOf(Now) - WeeksKept).ToList())
            Account.PrizedWeeks.Remove(old);
        if (League.ScoreToRise is > 0 and var needed && LeagueScore >= needed)
        {
            User.leagueId = Data.Leagues.GetNext(League)!.UniqueId;
            AddMedal(League.Medal);
        }
        EnterLeagueWeek();
    }
}
