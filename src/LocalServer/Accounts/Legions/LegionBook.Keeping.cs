using System.Globalization;
using System.Text.Json;

namespace Duskroll.LocalServer.Accounts.Legions;

// What is kept of the legions. A part of it may come from an older copy than the rest, or from days to come.
public sealed partial class LegionBook
{
    private const string Legions = "legion ";
    private const string Wars = "war ";
    private const string Calendar = "calendar";
    private const string LastSeen = "legions last seen";

    private static readonly TimeSpan _toTheMinute = TimeSpan.FromMinutes(1);

    /// <summary>When something was last done here.</summary>
    private DateTime _lastSeen;

    private static string SpoilsOf(int week) => string.Create(CultureInfo.InvariantCulture, $"spoils {week}");

    private Dictionary<UniqueId, List<UniqueId>> ReadSpoils(int week) =>
        _file.ReadKept(SpoilsOf(week)).Select(Read<Dictionary<UniqueId, List<UniqueId>>>).FirstOrDefault() ?? [];

    private bool IsTurnedBack => _lastSeen - Now > _toTheMinute;

    /// <summary>Whether a document can be read that belongs to nobody alone, be it one of the legions' or not.</summary>
    internal static bool IsWhole(string key, byte[] document) =>
        key.StartsWith(Legions, StringComparison.Ordinal)
            ? Read<Legion>(document) is { Members.Count: > 0 } legion && key == Legions + legion.Id
        : key.StartsWith(Wars, StringComparison.Ordinal) ? Read<LegionWar>(document) is var war && key == Wars + war.Id
        : Read<JsonElement>(document).ValueKind != JsonValueKind.Undefined;

    private static T Read<T>(byte[] document) => JsonSerializer.Deserialize<T>(document, AccountFile.Form)!;

    private void ReadKept()
    {
        var legions = _file.ReadKept(Legions).ConvertAll(Read<Legion>);
        Agree(legions);
        legions.ForEach(Publish);
        _wars = _file.ReadKept(Wars).ConvertAll(Read<LegionWar>);
        var lastWeek = Player.LeagueWeekOf(Now) - 1;
        // Of this week's wars some may be missing, since now or since a start that didn't come to its end: whoever has none gets one.
        _week = Math.Min(_file.ReadKept(Calendar).Select(Read<int>).FirstOrDefault(lastWeek), lastWeek);
        _lastSeen = _file.ReadKept(LastSeen).Select(Read<DateTime>).FirstOrDefault();
    }

    /// <summary>Who had gone from one to another since the copy was made of which a part was restored is in both. He belongs where he came
    /// last.</summary>
    private void Agree(List<Legion> legions)
    {
        var left = new HashSet<Legion>();
        var places = legions.SelectMany(static legion => legion.Members, static (legion, member) => (Legion: legion, Member: member));
        foreach (var own in places.GroupBy(static place => place.Member.PublicId).ToList())
        {
            foreach (var (former, member) in own.OrderByDescending(static place => place.Member.Since).Skip(1))
            {
                former.Members.Remove(member);
                left.Add(former);
            }
        }
        if (left.Count == 0)
            return;
        foreach (var legion in left.Where(static legion => legion.Owner == default))
            HeirOf(legion)?.Level = Legion.OwnerLevel;
        _file.Keep([.. left.Select(static legion => (Legions + legion.Id, legion.Members.Count == 0 ? null : legion.Pack()))]);
    }

    /// <summary>The calendar was ahead and is right again: everything goes on from where it was, as in the accounts. Wars that lie ahead
    /// are still to be fought, and missions to be done.</summary>
    private void TurnBack(Draft draft)
    {
        foreach (var legion in draft.All.ConvertAll(legion => draft.Add(EarlierDates.In(legion, _lastSeen - Now))))
        {
            foreach (var week in legion.Missions.Keys.Where(week => week >= Player.LeagueWeekOf(Now)).ToList())
                legion.Missions.Remove(week);
        }
        draft.Wars.RemoveAll(war => war.Start > Now || (war.IsOver && war.End > Now));
        draft.Week = Player.LeagueWeekOf(Now) - 1;
    }
}
