using System.Globalization;
using System.Text.Json.Nodes;
using Duskroll.LocalServer.Content;

namespace Duskroll.LocalServer.Configuration;

/// <summary>The calendar of events, sales and seasons. The file of each defines what it writes into the configuration, and when. Each run
/// begins on the same day every year, written as "12-20", or as "W07-5" for the Friday of week 7.</summary>
internal sealed class Year
{
    private const string Start = "@start";
    private const string End = "@end";

    private readonly List<Kind> _kinds;

    public Year(string folder)
    {
        _kinds = [.. JsonFiles(folder).Select(file => Read(file, (JsonObject)ServerTexts.Read(file)!))];
    }

    /// <summary>The folder's files, sorted by name; none when the folder doesn't exist.</summary>
    public static IEnumerable<string> JsonFiles(string folder) =>
        Directory.Exists(folder) ? Directory.EnumerateFiles(folder, "*.json").Order(StringComparer.Ordinal) : [];

    /// <summary>Merges objects member by member. Arrays are replaced, or with <paramref name="joins"/> concatenated, because several events
    /// can add to one.</summary>
    public static JsonNode? Merge(JsonNode? below, JsonNode? above, bool joins = false)
    {
        if (joins && below is JsonArray former && above is JsonArray more)
            return new JsonArray([.. former.Concat(more).Select(item => item?.DeepClone())]);
        if (below is not JsonObject target || above is not JsonObject source)
            return above?.DeepClone();
        var merged = (JsonObject)target.DeepClone();
        foreach (var (name, value) in source)
            merged[name] = Merge(merged[name], value, joins);
        return merged;
    }

    /// <summary>The running or next run of each event. The result stays the same until the first of them ends.</summary>
    public Page Open(DateTime now)
    {
        var page = new Page([], DateTime.MinValue, DateTime.MaxValue);
        foreach (var kind in _kinds)
        {
            var runs = kind.Runs.SelectMany(run => run.Around(now.Year)).OrderBy(run => run.Start).ToList();
            var next = runs.Find(run => now < run.End) ?? Run.Always;
            var last = runs.FindLast(run => run.End <= now)?.End ?? DateTime.MinValue;
            page = new(
                (JsonObject)Merge(page.Sections, Date(Merge(kind.Sets, next.Sets), next), joins: true)!,
                last > page.Since ? last : page.Since,
                next.End < page.Until ? next.End : page.Until);
        }
        return page;
    }

    private static Kind Read(string file, JsonObject told)
    {
        try
        {
            var runs = told["runs"] as JsonArray ?? [];
            return new(told["sets"] as JsonObject ?? throw new FormatException("it sets nothing"), [.. runs.Select(run => new Plan(
                Json.Read<string>(run!["from"])!, Json.Read<int>(run["days"]), run["sets"] as JsonObject ?? []))]);
        }
        catch (Exception e) when (e is NullReferenceException or InvalidCastException or FormatException or ArgumentException)
        {
            throw new InvalidDataException($"{file} is no plan: {e.Message}", e);
        }
    }

    private static JsonNode? Date(JsonNode? value, Run run) =>
        ServerTexts.Replace(
            value,
            text => text is Start or End
                ? (text == Start ? run.Start : run.End).ToString("yyyy-MM-dd HH:mm:ss", CultureInfo.InvariantCulture)
                : null);

    /// <summary>The configuration's sections between the end of one run and that of another.</summary>
    public sealed record Page(JsonObject Sections, DateTime Since, DateTime Until);

    private sealed record Kind(JsonObject Sets, List<Plan> Runs);

    private sealed record Run(DateTime Start, DateTime End, JsonObject Sets)
    {
        /// <summary>For events without runs, which never end.</summary>
        public static Run Always { get; } = new(
            new(2020, 1, 1, 0, 0, 0, DateTimeKind.Utc), new(2099, 12, 31, 0, 0, 0, DateTimeKind.Utc), []);
    }

    /// <summary>A run that is repeated every year.</summary>
    private sealed class Plan
    {
        private readonly int _days, _month, _day, _week;
        private readonly JsonObject _sets;

        public Plan(string from, int days, JsonObject sets)
        {
            (_days, _sets) = (days > 0 ? days : throw new FormatException($"The run from {from} has no days"), sets);
            var parts = from.TrimStart('W').Split('-');
            var (first, day) = (int.Parse(parts[0], CultureInfo.InvariantCulture), int.Parse(parts[1], CultureInfo.InvariantCulture));
            (_week, _month, _day) = from.StartsWith('W') ? (first, 0, day) : (0, first, day);
            // Throws for a date that doesn't exist every year.
            _ = In(2025);
        }

        public IEnumerable<Run> Around(int year) => Enumerable.Range(year - 1, 3).Select(In);

        private Run In(int year)
        {
            var start = DateTime.SpecifyKind(
                _week > 0 ? ISOWeek.ToDateTime(year, _week, (DayOfWeek)_day) : new(year, _month, _day), DateTimeKind.Utc);
            return new(start, start.AddDays(_days), _sets);
        }
    }
}
