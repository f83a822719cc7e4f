using System.Text.Json;
using System.Threading;
using System.Threading.Tasks;

namespace Duskroll.LocalServer.Accounts;

/// <summary>Cache of the accounts in use. Work on one account runs one at a time, on different accounts in parallel.</summary>
public sealed class LiveAccounts(AccountFile file)
{
    /// <summary>Maximum size of an account's document, in bytes: many times what owning everything takes.</summary>
    private const int Largest = 1 << 20;

    /// <summary>Weak references, held by whoever works on an account, so that there is never a second copy of one.</summary>
    private readonly Dictionary<UniqueId, WeakReference<Held>> _held = [];
    private int _sweepAt = 100;

    /// <summary>Runs <paramref name="work"/> on the account with this private id, creating it if needed, and returns once the changes are
    /// saved. When it throws, nothing changes. In either case <paramref name="ended"/> runs before the next work on this account.</summary>
    public async ValueTask<T> Use<T>(UniqueId id, Func<Account> make, Func<Account, T> work, Action ended)
    {
        var held = Hold(id);
        await held.Lock.WaitAsync();
        try
        {
            var before = held.Document ?? file.Read(id);
            var account = held.Account ?? (before == null ? make() : AccountFile.Unpack(before));
            // If anything fails from here on, the account is read again next time.
            held.Account = null;
            var result = work(account);
            var after = AccountFile.Pack(account);
            // Games can fill an account, and a large one slows down all others.
            if (after.Length > Largest && after.Length > before?.Length)
                throw new Refusal("There is no more room in this account");
            if (before == null || !after.AsSpan().SequenceEqual(before))
                file.Write(id, account.User.publicId, after, Standings.ScoresOf(account));
            (held.Account, held.Document) = (account, after);
            return result;
        }
        finally
        {
            try
            {
                ended();
            }
            finally
            {
                held.Lock.Release();
            }
        }
    }

    /// <summary>Keeps the account cached as long as the returned object is referenced.</summary>
    public object Pin(UniqueId id) => Hold(id);

    /// <summary>Saved state of the player with this public id, to be read only. Null when it can't be read, so that leaderboards work
    /// without it.</summary>
    public Account? Find(UniqueId publicId) => Find<Account>(publicId);

    /// <summary>Deserializes only the members of <typeparamref name="T"/>, which is faster for long lists.</summary>
    public T? Find<T>(UniqueId publicId) where T : class
    {
        try
        {
            return file.Find(publicId) is { } document ? JsonSerializer.Deserialize<T>(document, AccountFile.Form) : null;
        }
        catch (JsonException e)
        {
            Log.Error($"The account of {publicId} can't be read: {e.Message}");
            return null;
        }
    }

    private Held Hold(UniqueId id)
    {
        lock (_held)
        {
            if (_held.TryGetValue(id, out var known) && known.TryGetTarget(out var held))
                return held;
            if (_held.Count >= _sweepAt)
            {
                foreach (var (gone, _) in _held.Where(entry => !entry.Value.TryGetTarget(out _)).ToList())
                    _held.Remove(gone);
                _sweepAt = Math.Max(100, 2 * _held.Count);
            }
            held = new Held();
            _held[id] = new WeakReference<Held>(held);
            return held;
        }
    }

    private sealed class Held
    {
        public SemaphoreSlim Lock { get; } = new(1, 1);

        public byte[]? Document { get; set; }

        public Account? Account { get; set; }
    }
}
