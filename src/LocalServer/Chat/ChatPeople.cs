using System.Collections.Concurrent;
using System.Threading.Tasks;

namespace Duskroll.LocalServer.Chat;

/// <summary>Cache of the players in the chat. It is refreshed every few seconds, so that a player who has left a legion can't read its chat
/// any longer.</summary>
internal sealed class ChatPeople(IChatAccounts accounts, TimeProvider time)
{
    private const int Burst = 8;

    private static readonly TimeSpan _fresh = TimeSpan.FromSeconds(10);
    private static readonly TimeSpan _perMessage = TimeSpan.FromSeconds(1.5);

    private readonly ConcurrentDictionary<UniqueId, Entry> _people = [];
    private readonly PlayerRateLimiter _messageRate = new(time, Burst, _perMessage);

    public void Enter(ChatPerson person) => Get(person.Id).Update(person, time);

    public void Leave(UniqueId id) => Get(id).Clear();

    /// <summary>Has the player's data fetched again at the next use.</summary>
    public void Invalidate(UniqueId id)
    {
        if (_people.TryGetValue(id, out var entry))
            entry.IsStale = true;
    }

    /// <summary>The player's current data, or the last known while the accounts can't be reached.</summary>
    public async ValueTask<ChatPerson?> Find(UniqueId id)
    {
        if (!_people.TryGetValue(id, out var entry) || entry.Person == null)
            return null;
        if (!entry.IsStale && time.GetElapsedTime(entry.At) < _fresh)
            return entry.Person;
        try
        {
            if (await accounts.Find(id) is { } person)
                entry.Update(person, time);
        }
        catch (IOException)
        {
            // The account server is down.
        }
        return entry.Person;
    }

    /// <summary>Applies the rate limit for messages, which also holds after reconnecting.</summary>
    public bool TrySpeak(UniqueId id) => _messageRate.Take(id) == TimeSpan.Zero;

    private Entry Get(UniqueId id) => _people.GetOrAdd(id, static _ => new Entry());

    private sealed class Entry
    {
        public ChatPerson? Person { get; private set; }

        public long At { get; private set; }

        public bool IsStale { get; set; }

        public void Clear() => Person = null;

        public void Update(ChatPerson person, TimeProvider time) => (Person, At, IsStale) = (person, time.GetTimestamp(), false);
    }
}
