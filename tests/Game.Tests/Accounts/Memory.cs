using System.Globalization;

namespace Duskroll.Tests.Accounts;

/// <summary>The state of each player in an <see cref="Ordeal"/> that the server has confirmed, by turn. A server in another process writes
/// it line by line, and reads <see cref="Lines"/> at its start.</summary>
internal sealed class Memory(TextWriter? told = null)
{
    /// <summary>Ends each complete line about a player: a killed server may leave half of one.</summary>
    private const char Whole = ';';

    /// <summary>States by player and turn. One turn can have several, since a server that starts on a later day changes the
    /// accounts.</summary>
    private readonly Dictionary<int, SortedDictionary<int, List<string>>> _turns = [];

    private Dictionary<int, int> _atStart = [];

    /// <summary>The last turn of each player that is in an undamaged backup.</summary>
    private Dictionary<int, int> _copied = [];

    public enum Event
    {
        Started,

        /// <summary>The server has made a backup since it started.</summary>
        Copied,
        Ended,
        Damaged,
        CopyDamaged,
    }

    public bool IsDamaged { get; private set; }

    public void Note(Event what) => Tell($"{what}");

    public void Note(int player, int turn, string things) =>
        Tell(string.Create(CultureInfo.InvariantCulture, $"{player} {turn} {things}{Whole}"));

    public int LastTurn(int player) => Read(player, static turns => turns.Keys.LastOrDefault());

    /// <summary>The oldest turn that may be restored.</summary>
    public int FirstTurn(int player) => IsDamaged ? _copied.GetValueOrDefault(player) : LastTurn(player);

    /// <summary>Possible states, the newest last.</summary>
    public IReadOnlyList<string> ThingsAt(int player, int turn) => Read(player, turns => turns.GetValueOrDefault(turn)?.ToList() ?? []);

    /// <summary>Everything that a new server process has to know.</summary>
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
        // The player may have been restored to an earlier turn. Turns before the backup can't come back.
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
