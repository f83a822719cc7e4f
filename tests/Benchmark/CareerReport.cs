using Duskroll.LocalServer.Accounts;
using Duskroll.LocalServer.Content;

namespace Duskroll.Benchmark;

/// Walks the way from a newcomer to the last tank on the real account server, with nothing paid: half of the battles are won,
/// and silver goes into the next tank or the present one. Tells when each thing comes, and where the way is long.
internal sealed class CareerReport
{
    public const string Name = "career";

    private const int MostDays = 400;

    private readonly ManualTime _time;
    private readonly SimulatedPlayer _player;
    private readonly HashSet<string> _known = [];
    private int _day = 1;
    private int _lastNew;
    private int _lastStep;
    private int _longestWithoutNew;
    private int _longestWithoutStep;

    private CareerReport(AccountServer server, ManualTime time) => (_time, _player) = (time, new(server, time, 7) { Noticed = Note });

    /// "career 9" walks with nine battles a day.
    public static void Run(List<string> options)
    {
        var (log, folder, time) = (Console.Error, Directory.CreateTempSubdirectory("duskroll"), new ManualTime(new(2026, 1, 5, 17, 0, 0, TimeSpan.Zero)));
        Console.SetError(TextWriter.Null);
        using (var server = new AccountServer(GameContent.Read(), time, Path.Combine(folder.FullName, AccountServer.FileName)))
            new CareerReport(server, time).Walk(int.Parse(options.ElementAtOrDefault(0) ?? "9"));
        Console.SetError(log);
        folder.Delete(recursive: true);
    }

    private void Walk(int perDay)
    {
        Console.WriteLine($"{perDay} battles a day\nday  battle  silver   gold");
        _player.Begin();
        for (_day = 1; _day <= MostDays; _day++)
        {
            var first = _time.GetUtcNow();
            _player.Play(perDay);
            _time.Advance((first.AddDays(1) - _time.GetUtcNow()).TotalSeconds);
            if (_player.Ask(player => player.Tanks.Count == player.Data.Tanks.Count(tank => tank.BaseStoreInfo.SoftCurrency.HasValue)))
                break;
        }
        var missing = _player.Ask(player => string.Join(", ", player.Data.Tanks.Where(tank => !player.Owns(tank.UniqueId)).Select(tank => tank.Name)));
        Console.WriteLine($"Day {_day}, battle {_player.Battles}. Without: {missing}. Longest without anything new: {_longestWithoutNew} battles; without any step: {_longestWithoutStep}.");
    }

    /// Writes down what is there for the first time.
    private void Note(bool isStep)
    {
        var (now, silver, gold) = _player.Ask(player => (
            player.Tanks.Select(tank => $"tank {player.Data.Tanks[tank.tankId].Name} (tier {player.Data.Tanks[tank.tankId].Tier})")
                .Concat([$"rank {player.Rank.Name}", $"level {player.Level.Level}", $"league {player.League.Name}"])
                .Concat(player.Medals.Select(id => $"medal {player.Data.Medals.Get(id)?.Name}"))
                .Concat(player.Tanks.SelectMany(tank => tank.techUpgrades ?? []).Select(node => $"skill {node.upgradeId}")).ToList(),
            player.User.softCurrency, player.User.hardCurrency));
        var found = now.Where(_known.Add).ToList();
        foreach (var thing in found.Where(thing => thing.StartsWith("tank", StringComparison.Ordinal) || thing.StartsWith("rank", StringComparison.Ordinal) || thing.StartsWith("medal", StringComparison.Ordinal)))
            Console.WriteLine($"{_day,3}{_player.Battles,8}{silver,8}{gold,7}  {thing}");
        if (found.Count > 0)
            (_longestWithoutNew, _lastNew) = (Math.Max(_longestWithoutNew, _player.Battles - _lastNew), _player.Battles);
        if (found.Exists(static thing => thing.EndsWith("(tier 10)", StringComparison.Ordinal)))
            Console.WriteLine($"Until here at most {_longestWithoutNew} battles without anything new");
        if (isStep || found.Count > 0)
            (_longestWithoutStep, _lastStep) = (Math.Max(_longestWithoutStep, _player.Battles - _lastStep), _player.Battles);
    }
}
