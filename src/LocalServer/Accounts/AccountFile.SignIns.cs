/*
 * Maps a service and its user id to a private account id in the sign_ins table, with lookups and
 * changes run under _lock. The rebuild adds or replaces rows from the accounts' documents but
 * removes none, so a found id still has to be checked against its account.
 */
using Duskroll.LocalServer.Storage;

namespace Duskroll.LocalServer.Accounts;

// Index from external sign-ins to accounts. An entry is only valid when the account confirms it.
public sealed partial class AccountFile
{
    public UniqueId? FindSignIn(string service, string id)
    {
        lock (_lock)
        {
            using var command = Command("SELECT account FROM sign_ins WHERE service = $service AND id = $id", "$service", "$id");
            (command.Parameters[0].Value, command.Parameters[1].Value) = (service, id);
            return command.ExecuteScalar() is string account ? new UniqueId(account) : null;
        }
    }

    public void WriteSignIn(string service, string id, UniqueId account) =>
        Change("INSERT OR REPLACE INTO sign_ins VALUES ($service, $id, $account)", service, id, account);

    /// <summary>
    /// The account is part of the condition: once the sign-in has been written for account B, a
    /// late delete for A matches no row and B keeps it.
    /// </summary>
    public void DeleteSignIn(string service, string id, UniqueId account) =>
        Change("DELETE FROM sign_ins WHERE service = $service AND id = $id AND account = $account", service, id, account);

    /// <summary>Rebuilds missing and wrong entries from the accounts.</summary>
    private static void PrepareSignIns(DocumentFile file) => file.Run("""
        INSERT OR REPLACE INTO sign_ins
            SELECT link.key, link.value, accounts.id FROM accounts, json_each(CAST(document AS TEXT), '$.SignIns') AS link
            EXCEPT SELECT service, id, account FROM sign_ins
        """);

    private void Change(string text, string service, string id, UniqueId account)
    {
        lock (_lock)
        {
            // Values are assigned by position, so these names must stay in the order service, id,
            // account.
            using var command = Command(text, "$service", "$id", "$account");
            (command.Parameters[0].Value, command.Parameters[1].Value, command.Parameters[2].Value) = (service, id, account.ToString());
            command.ExecuteNonQuery();
        }
    }
}
