using System.Text.Json;
using System.Threading;
using System.Threading.Tasks;

namespace Duskroll.LocalServer.Accounts;

/// <summary>The accounts at work. What is done with one account happens one after the other, and different accounts don't wait for
/// each other.</summary>
public sealed class LiveAccounts(AccountFile file)
{
    /// <summary>Many times as much as somebody needs who owns everything.</summary>
    private const int Largest = 1 << 20;

    /// <summary>Whoever works on an account holds it; so there is never a second one of the same player.</summary>
    private readonly Dictionary<UniqueId, WeakReference<Held>> _held = [];
    private int _sweepAt = 100;

    /// <summary>Works on the account of this private id, and answers when all that changed is kept. When the work throws, nothing
    /// has changed. Who isn't known yet gets a new account. The next one waits for what is done at the end, too, in either
    /// case.</summary>
    public async ValueTask<T> Use<T>(UniqueId id, Func<Account> make, Func<Account, T> work, Action ended)
    {
        var held = Hold(id);
        await held.Turn.WaitAsync();
        try
        {
            var before = held.Document ?? file.Read(id);
            var account = held.Account ?? (before == null ? make() : AccountFile.Unpack(before));
            // If anything goes wrong from here on, the next one reads the account again.
            held.Account = null;
            var result = work(account);
            var after = AccountFile.Pack(account);
            // Whatever a game thinks of keeping here: the others wait for it, too.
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
                held.Turn.Release();
            }
        }
    }

    /// <summary>As long as somebody has this, the account isn't read again.</summary>
    public object Keep(UniqueId id) => Hold(id);

    /// <summary>The player of this public id as he was last kept, to be looked at only. Who can't be read is missing in the lists in which
    /// he stands, and spoils none of them.</summary>
    public Account? Find(UniqueId publicId) => Find<Account>(publicId);

    /// <summary>Only what this type has of an account is read: lists show little of many.</summary>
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
        public SemaphoreSlim Turn { get; } = new(1, 1);

        public byte[]? Document { get; set; }

        public Account? Account { get; set; }
    }
}
