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
        Console.WriteLine($"  {play}; {stayed.Equipment}");
        foreach (var absence in new[] { Absence.LostConnection, Absence.Restart })
        {
            if (DateTime.UtcNow >= end)
                break;
            var battle = RepeatedBattle.Play(play, seed, absence);
            Count("battles");
            Count("absences", battle.Absences.Count);
            Report(stayed, battle, absence);
        }

        void Report(RepeatedBattle stayed, RepeatedBattle battle, Absence absence)
        {
            Console.WriteLine($"  {absence}: {string.Join(", ", battle.Absences)}");
            var (said, last) = (new HashSet<string>(), new List<string>());
            foreach (var (before, after) in stayed.Moments.Zip(battle.Moments))
            {
                if (before.Truth != after.Truth)
                {
                    Count("battles that took another course");
                    Console.WriteLine($"    another course at {after.Seconds} s");
                    Print(ScreenContent.Compare("stayed", before.Truth.Split('\n'), "returned", after.Truth.Split('\n')));
                    break;
                }
                if (before.Seen == null || after.Seen == null)
                {
                    last = [];
                    continue;
                }
                Count("compared moments");
                var differences = ScreenContent.Compare("stayed", before.Seen, "returned", after.Seen);
                // Some things are only seen for a moment, and end a little later in one of the two.
                var lasting = differences.Where(line => before.Truth.Length == 0 || last.Contains(line)).Where(said.Add).ToList();
                last = differences;
                if (lasting.Count == 0)
                    continue;
                Count("differences", lasting.Count);
                Console.WriteLine($"    seen at {after.Seconds} s:");
                Print(lasting);
            }
            foreach (var line in battle.Problems.Except(stayed.Problems))
                Console.WriteLine($"    {line}");
        }

        static void Print(List<string> lines)
        {
            foreach (var line in lines.Take(MaxLines))
                Console.WriteLine($"      {line}");
        }

        void Count(string what, int more = 1) => counts[what] = counts.GetValueOrDefault(what) + more;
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
