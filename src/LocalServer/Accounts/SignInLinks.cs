using System.Collections.Concurrent;
using Duskroll.LocalServer.Storage;
using Duskroll.Players.Records;
using Microsoft.Data.Sqlite;

namespace Duskroll.LocalServer.Accounts;

/// <summary>Leads external sign-ins to their accounts, with an index in the accounts' database. An entry is only valid when the account
/// confirms it. Thread-safe.</summary>
internal sealed class SignInLinks(AccountFile accounts, DocumentFile file)
{
    /// <summary>Sign-ins that are being linked or unlinked, with their account.</summary>
    private readonly ConcurrentDictionary<(string Service, string Id), UniqueId> _pending = [];

    /// <summary>Creates the index, and rebuilds missing and wrong entries from the accounts.</summary>
    public static void Prepare(DocumentFile file) => file.Run("""
        CREATE TABLE IF NOT EXISTS sign_ins (service TEXT, id TEXT, account TEXT NOT NULL, PRIMARY KEY (service, id)) WITHOUT ROWID;
        INSERT OR REPLACE INTO sign_ins
            SELECT link.key, link.value, accounts.id FROM accounts, json_each(CAST(document AS TEXT), '$.SignIns') AS link
            EXCEPT SELECT service, id, account FROM sign_ins
        """);

    /// <summary>The account that a sign-in leads to, or null.</summary>
    public UserProfile? Find(string service, string id) =>
        FindEntry(service, id) is { } owner && accounts.Read(owner) is { } document && AccountFile.Unpack(document) is var account
            && account.SignIns.GetValueOrDefault(service) == id ? account.User : null;

    /// <summary>Links a sign-in to an account. Returns false when it leads to another one.</summary>
    public bool TryLink(string service, string id, UniqueId account)
    {
        // The sign-in is reserved before the saved links are searched: another account's link may be saved at any moment.
        if (_pending.GetOrAdd((service, id), account) != account || (Find(service, id) is { } owner && owner.id != account))
            return false;
        Run("INSERT OR REPLACE INTO sign_ins VALUES ($service, $id, $account)", service, id, account);
        return true;
    }

    /// <summary>Ends the linking or unlinking of a sign-in: deletes its index entry, unless the saved account contains the
    /// sign-in.</summary>
    public void FinishChange(string service, string id, UniqueId account)
    {
        try
        {
            if (Find(service, id)?.id != account)
                Run("DELETE FROM sign_ins WHERE service = $service AND id = $id AND account = $account", service, id, account);
        }
        catch (Exception e) when (e is IOException or SqliteException)
        {
            // Harmless: an entry that no account confirms is ignored.
            Log.Warning($"An unused {service} sign-in can't be deleted: {e.Message}");
        }
        _pending.TryRemove(new((service, id), account));
    }

    private UniqueId? FindEntry(string service, string id)
    {
        lock (file.Lock)
        {
            using var command = file.Command("SELECT account FROM sign_ins WHERE service = $service AND id = $id", "$service", "$id");
            (command.Parameters[0].Value, command.Parameters[1].Value) = (service, id);
            return command.ExecuteScalar() is string account ? new UniqueId(account) : null;
        }
    }

    private void Run(string text, string service, string id, UniqueId account)
    {
        lock (file.Lock)
        {
            using var command = file.Command(text, "$service", "$id", "$account");
            (command.Parameters[0].Value, command.Parameters[1].Value, command.Parameters[2].Value) = (service, id, account.ToString());
            command.ExecuteNonQuery();
        }
    }
}
