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
    private readonly RateLimiter<UniqueId> _messageRate = new(time, Burst, _perMessage);

    public void Enter(ChatPerson person) => _people[person.Id] = new Entry(person, time.GetTimestamp());

    public void Leave(UniqueId id) => _people.TryRemove(id, out _);

    /// <summary>Has the player's data fetched again at the next use.</summary>
    public void Invalidate(UniqueId id)
    {
        if (_people.TryGetValue(id, out var entry))
            entry.IsStale = true;
    }

    /// <summary>The player's current data, or the last known while the accounts can't be reached.</summary>
    public async ValueTask<ChatPerson?> Find(UniqueId id)
    {
        if (!_people.TryGetValue(id, out var entry))
            return null;
        if (!entry.IsStale && time.GetElapsedTime(entry.At) < _fresh)
            return entry.Person;
        try
        {
            if (await accounts.Find(id) is { } person)
                entry.Update(person, time.GetTimestamp());
        }
        catch (IOException)
        {
            // The account server is down.
        }
        return entry.Person;
    }

    /// <summary>Applies the rate limit for messages, which also holds after reconnecting.</summary>
    public bool TrySpeak(UniqueId id) => _messageRate.Take(id) == TimeSpan.Zero;

    private sealed class Entry(ChatPerson person, long at)
    {
        public ChatPerson Person { get; private set; } = person;

        public long At { get; private set; } = at;

        public bool IsStale { get; set; }

        public void Update(ChatPerson person, long at) => (Person, At, IsStale) = (person, at, false);
    }
}
