using System.Globalization;
using Duskroll.Career;

namespace Duskroll.LocalServer.Accounts.Legions;

// The week's mission, for which all of a legion work together.
public sealed partial class LegionBook
{
    /// <summary>Who stays away for longer is paid for his own part.</summary>
    private const int MissionsRemembered = 52;

    public ClanMissionData MissionOf(int week) => _server.Data.ClanMissions[week % _server.Data.ClanMissions.Count];

    /// <summary>From then on nobody adds to it, and everybody is paid.</summary>
    public DateTime ClaimTimeOf(int week) => Player.MondayOf(week).AddDays(MissionOf(week).BeginClaimIsoWeekday - 1);

    /// <summary>What each has done for a legion's mission, also where the legion is no more.</summary>
    public Dictionary<UniqueId, int> WorkOf(UniqueId legion, int week)
    {
        var work = _file.Rank(MissionListOf(legion, week)).ToDictionary(
            static standing => standing.PublicId,
            static standing => (int)standing.Score);
        var (start, end) = (Player.MondayOf(week), ClaimTimeOf(week));
        foreach (var member in Find(legion)?.Members ?? [])
        {
            if (_server.People.Find(member.PublicId)?.WinsForLegion(member.Since > start ? member.Since : start, Now < end ? Now : end)
                is > 0 and var wins)
                work[member.PublicId] = wins;
        }
        return work;
    }

    internal static string MissionListOf(UniqueId legion, int week) =>
        string.Create(CultureInfo.InvariantCulture, $"mission {week} {legion}");

    /// <summary>Accounts forget what they did, and some are paid long after.</summary>
    private void Remember(Legion legion, int week)
    {
        legion.Missions[week] = WorkOf(legion.Id, week).Values.Sum();
        legion.Missions.Remove(week - MissionsRemembered);
    }
}
