using System.Globalization;

namespace Duskroll.Tests.Accounts;

/// <summary>What the players of an <see cref="Ordeal"/> have been answered, turn by turn. Their server may run in another process: then it
/// tells what it answers line by line, and is told at its start what they know.</summary>
internal sealed class Memory(TextWriter? told = null)
{
    /// <summary>Ends what is told of a player: who is killed in the middle of a line hasn't told it.</summary>
    private const char Whole = ';';

    /// <summary>Between two turns a server may have started, on a later day: he had this and that after the same one.</summary>
    private readonly Dictionary<int, SortedDictionary<int, List<string>>> _turns = [];

    private Dictionary<int, int> _atStart = [];

    /// <summary>Up to which turn there is a good copy.</summary>
    private Dictionary<int, int> _copied = [];

    public enum Event
    {
        Started,

        /// <summary>The server has made a copy since it started.</summary>
        Copied,
        Ended,
        Damaged,
        CopyDamaged,
    }

    public bool IsDamaged { get; private set; }

    public void Note(Event what) => Tell($"{what}");

    public void Note(int player, int turn, string things) => Tell(string.Create(CultureInfo.InvariantCulture, $"{player} {turn} {things}{Whole}"));

    public int LastTurn(int player) => Read(player, static turns => turns.Keys.LastOrDefault());

    /// <summary>Nothing older than this may come back.</summary>
    public int FirstTurn(int player) => IsDamaged ? _copied.GetValueOrDefault(player) : LastTurn(player);

    /// <summary>The newest at the end.</summary>
    public IReadOnlyList<string> ThingsAt(int player, int turn) => Read(player, turns => turns.GetValueOrDefault(turn)?.ToList() ?? []);

    /// <summary>All that a server has to know that starts now.</summary>
    public IEnumerable<string> Lines()
    {
        foreach (var (player, own) in _turns)
        {
            foreach (var things in own.GetValueOrDefault(_copied.GetValueOrDefault(player)) ?? [])
                yield return $"{player} {_copied.GetValueOrDefault(player)} {things}{Whole}";
        }
        yield return $"{Event.Ended}";
        foreach (var (player, own) in _turns)
        {
            foreach (var (turn, states) in own.Where(turn => turn.Key > _copied.GetValueOrDefault(player)))
            {
                foreach (var things in states)
                    yield return $"{player} {turn} {things}{Whole}";
            }
        }
        if (IsDamaged)
            yield return $"{Event.Damaged}";
    }

    public void Hear(string line)
    {
        lock (_turns)
        {
            if (Enum.TryParse<Event>(line, out var what))
                Hear(what);
            else if (line.Split(' ', 3) is [var player, var turn, [.. var things, Whole]])
                Hear(int.Parse(player, CultureInfo.InvariantCulture), int.Parse(turn, CultureInfo.InvariantCulture), things);
        }
    }

    private void Tell(string line)
    {
        lock (_turns)
            told?.WriteLine(line);
        Hear(line);
    }

    private T Read<T>(int player, Func<SortedDictionary<int, List<string>>, T> read)
    {
        lock (_turns)
            return read(_turns.GetValueOrDefault(player) ?? []);
    }

    private void Hear(int player, int turn, string things)
    {
        if (!_turns.TryGetValue(player, out var own))
            _turns[player] = own = [];
        // He may have been put back, and what is older than the copy never comes again.
        foreach (var other in own.Keys.Where(other => other > turn || other < _copied.GetValueOrDefault(player)).ToList())
            own.Remove(other);
        if (!own.TryGetValue(turn, out var states))
            own[turn] = states = [];
        states.Remove(things);
        states.Add(things);
    }

    private void Hear(Event what)
    {
        var last = _turns.ToDictionary(static own => own.Key, static own => own.Value.Keys.Last());
        switch (what)
        {
            case Event.Started: (_atStart, IsDamaged) = (last, false); break;
            case Event.Copied: _copied = _atStart; break;
            case Event.Ended: _copied = last; break;
            case Event.Damaged: IsDamaged = true; break;
            case Event.CopyDamaged: _copied = []; break;
        }
    }
}
