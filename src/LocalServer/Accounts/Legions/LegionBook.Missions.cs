using System.Globalization;
using Duskroll.Career;

namespace Duskroll.LocalServer.Accounts.Legions;

// The weekly mission, to which all members of a legion contribute.
public sealed partial class LegionBook
{
    /// <summary>Weeks for which a legion's progress is kept. Players who stay away for longer are paid for their own part.</summary>
    private const int MissionsRemembered = 52;

    public ClanMissionData MissionOf(int week) => _server.Data.ClanMissions[week % _server.Data.ClanMissions.Count];

    /// <summary>When contributions end, and rewards can be claimed.</summary>
    public DateTime ClaimTimeOf(int week) => Player.MondayOf(week).AddDays(MissionOf(week).BeginClaimIsoWeekday - 1);

    /// <summary>Each player's contribution to a legion's mission, even if the legion no longer exists.</summary>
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

    /// <summary>Saves the total progress, because accounts drop contributions before every reward is claimed.</summary>
    private void Remember(Legion legion, int week)
    {
        legion.Missions[week] = WorkOf(legion.Id, week).Values.Sum();
        legion.Missions.Remove(week - MissionsRemembered);
    }
}
