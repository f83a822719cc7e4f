using Duskroll.Data;

namespace Duskroll.Benchmark.Twice;

/// <summary>Plays each battle several times from one seed: with a player who stays, with one who loses the connection, and with one whose
/// game is restarted. Prints what the players see differently afterwards.</summary>
internal static class BattleTwice
{
    /// <summary>More lines than this for one moment don't tell more.</summary>
    private const int MaxLines = 30;

    private static readonly Lazy<IReadOnlyList<string>> _plays = new(ListPlays);

    public static SeededRuns Runs { get; } = new("battle-twice", Compare);

    private static void Compare(int seed, DateTime end, SortedDictionary<string, long> counts)
    {
        var play = _plays.Value[(int)((uint)seed % _plays.Value.Count)];
        var stayed = RepeatedBattle.Play(play, seed, Absence.None);
        foreach (var absence in new[] { Absence.LostConnection, Absence.Restart })
        {
            if (DateTime.UtcNow >= end)
                break;
            var battle = RepeatedBattle.Play(play, seed, absence);
            Count("battles");
            Count("absences", battle.Absences.Count);
            var findings = Compare(stayed, battle).ToList();
            if (findings.Count == 0)
                continue;
            Count("battles with differences");
            // At once, since the lines of several processes mix.
            var title = $"With seed {seed}: {play}, {absence} ({string.Join(", ", battle.Absences)}); {battle.Equipment}";
            Console.WriteLine(string.Join("\n  ", findings.Prepend(title)));
        }

        void Count(string what, int more = 1) => counts[what] = counts.GetValueOrDefault(what) + more;
    }

    private static IEnumerable<string> Compare(RepeatedBattle stayed, RepeatedBattle battle)
    {
        var moments = stayed.Moments.Zip(battle.Moments).ToList();
        var same = moments.TakeWhile(static pair => pair.First.Truth == pair.Second.Truth).ToList();
        foreach (var line in Compare(same, static moment => moment.Seen))
            yield return line;
        foreach (var line in Compare(same, static moment => moment.SeenByOther))
            yield return $"Another player: {line}";
        foreach (var line in battle.Problems.Except(stayed.Problems))
            yield return line;
        if (same.Count == moments.Count)
            yield break;
        var (before, after) = moments[same.Count];
        yield return $"It takes another course at {after.Seconds} s:";
        foreach (var line in ScreenContent.Compare("stayed", before.Truth.Split('\n'), "returned", after.Truth.Split('\n')))
            yield return $"  {line}";
    }

    /// <summary>Returns lasting differences. Some things are only seen for a moment, and end a little later in one of the two.</summary>
    private static IEnumerable<string> Compare(
        IEnumerable<(BattleMoment Stayed, BattleMoment Returned)> moments, Func<BattleMoment, List<string>?> view)
    {
        var (reported, last) = (new HashSet<string>(), new List<string>());
        foreach (var (stayed, returned) in moments)
        {
            var differences = view(stayed) is { } before && view(returned) is { } after
                ? ScreenContent.Compare("stayed", before, "returned", after)
                : [];
            var lasting = differences.Where(line => returned.IsEnd || last.Contains(line)).Where(reported.Add).ToList();
            last = differences;
            if (lasting.Count > 0)
                yield return $"Seen at {returned.Seconds} s:";
            foreach (var line in lasting.Take(MaxLines))
                yield return $"  {line}";
        }
    }

    /// <summary>All battles on a room server.</summary>
    private static List<string> ListPlays()
    {
        using var host = new Host(new ManualTime());
        return
        [
            .. host.Get<GameData>().Plays.Where(static play => play.Mode.PossibleMaps.Count > 2)
                .Select(static play => ((DataRecord)play).Name),
        ];
    }
}
