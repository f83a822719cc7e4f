using System.Globalization;
using System.Text.Json;
using Duskroll.Data;

namespace Duskroll.LocalServer.Accounts.Legions;

// Storage of the legions. After a restore, some parts may be older than others, or from days to come.
public sealed partial class LegionBook
{
    private const string Legions = "legion ";
    private const string Wars = "war ";
    private const string Calendar = "calendar";
    private const string LastSeen = "legions last seen";

    private static readonly TimeSpan _toTheMinute = TimeSpan.FromMinutes(1);

    /// <summary>When the legions were last changed, to notice that the calendar was turned back.</summary>
    private DateTime _lastSeen;

    private static string SpoilsOf(int week) => string.Create(CultureInfo.InvariantCulture, $"spoils {week}");

    private Dictionary<UniqueId, List<UniqueId>> ReadSpoils(int week) =>
        _file.ReadShared(SpoilsOf(week)).Select(Read<Dictionary<UniqueId, List<UniqueId>>>).FirstOrDefault() ?? [];

    private bool IsTurnedBack => _lastSeen - Now > _toTheMinute;

    /// <summary>Whether a shared document can be read, be it one of the legions' or not.</summary>
    internal static bool IsWhole(string key, byte[] document) =>
        key.StartsWith(Legions, StringComparison.Ordinal)
            ? Read<Legion>(document) is { Members.Count: > 0 } legion && key == Legions + legion.Id
        : key.StartsWith(Wars, StringComparison.Ordinal) ? Read<LegionWar>(document) is var war && key == Wars + war.Id
        : Read<JsonElement>(document).ValueKind != JsonValueKind.Undefined;

    private static T Read<T>(byte[] document) => JsonSerializer.Deserialize<T>(document, AccountFile.Form)!;

    private void Load()
    {
        var legions = _file.ReadShared(Legions).ConvertAll(Read<Legion>);
        ResolveDuplicates(legions);
        legions.ForEach(Publish);
        _wars = _file.ReadShared(Wars).ConvertAll(Read<LegionWar>);
        var lastWeek = Player.LeagueWeekOf(Now) - 1;
        // Some of this week's wars may be missing, after a restore or an unfinished start: legions without one get a new one.
        _week = Math.Min(_file.ReadShared(Calendar).Select(Read<int>).FirstOrDefault(lastWeek), lastWeek);
        _lastSeen = _file.ReadShared(LastSeen).Select(Read<DateTime>).FirstOrDefault();
    }

    /// <summary>After a restore from backups of different age, a player may be in two legions. He belongs to the one that he joined
    /// last.</summary>
    private void ResolveDuplicates(List<Legion> legions)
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
            HeirOf(legion)?.Level = ClanData.OwnerLevel;
        _file.SaveShared([.. left.Select(static legion => (Legions + legion.Id, legion.Members.Count == 0 ? null : legion.Pack()))]);
    }

    /// <summary>Corrects the legions after the calendar was ahead by mistake: dates move back, and wars and missions of later weeks are
    /// dropped.</summary>
    private void RollBack(Draft draft)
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
