using System.Collections.Concurrent;
using System.Threading.Tasks;

namespace Duskroll.LocalServer.Chat;

/// <summary>Who is in the chat. The accounts are asked again now and then, so somebody who left a clan doesn't hear it any
/// longer.</summary>
internal sealed class ChatPeople(IChatAccounts accounts, TimeProvider time)
{
    private const int Burst = 8;

    private static readonly TimeSpan _fresh = TimeSpan.FromSeconds(10);
    private static readonly TimeSpan _perMessage = TimeSpan.FromSeconds(1.5);

    private readonly ConcurrentDictionary<UniqueId, Entry> _people = [];
    private readonly PlayerRateLimiter _words = new(time, Burst, _perMessage);

    public void Enter(ChatPerson person) => Get(person.Id).Know(person, time);

    public void Leave(UniqueId id) => Get(id).Forget();

    /// <summary>Something has happened to him: he is looked at anew.</summary>
    public void Forget(UniqueId id)
    {
        if (_people.TryGetValue(id, out var entry))
            entry.IsStale = true;
    }

    /// <summary>How he is now. As long as nobody can say, he is as he was.</summary>
    public async ValueTask<ChatPerson?> Find(UniqueId id)
    {
        if (!_people.TryGetValue(id, out var entry) || entry.Person == null)
            return null;
        if (!entry.IsStale && time.GetElapsedTime(entry.At) < _fresh)
            return entry.Person;
        try
        {
            if (await accounts.Find(id) is { } person)
                entry.Know(person, time);
        }
        catch (IOException)
        {
            // The accounts are away.
        }
        return entry.Person;
    }

    /// <summary>Whether he may say one thing more. His next connection waits with him.</summary>
    public bool TrySpeak(UniqueId id) => _words.Take(id) == TimeSpan.Zero;

    private Entry Get(UniqueId id) => _people.GetOrAdd(id, static _ => new Entry());

    private sealed class Entry
    {
        public ChatPerson? Person { get; private set; }

        public long At { get; private set; }

        public bool IsStale { get; set; }

        public void Forget() => Person = null;

        public void Know(ChatPerson person, TimeProvider time) => (Person, At, IsStale) = (person, time.GetTimestamp(), false);
    }
}
