using System.Text.Json;
using System.Threading.Tasks;
using Duskroll.Engine.Storage;

namespace Duskroll.LocalServer.Accounts;

/// <summary>Remembers who was signed in when an account server stopped unexpectedly, and mails them thanks for waiting once it is
/// back.</summary>
public static class Outage
{
    private const string FileName = "waiting.json";

    private static readonly TimeSpan _shortest = TimeSpan.FromMinutes(1);
    private static readonly TimeSpan _longest = TimeSpan.FromHours(12);

    /// <summary>Call it before the server stops.</summary>
    public static void Begin(AccountServer server, string folder) =>
        SafeFile.Write(
            Path.Combine(folder, FileName),
            JsonSerializer.SerializeToUtf8Bytes(new Waiting(server.Now, [.. server.PlayerIds]), AccountFile.Form),
            ownerOnly: true);

    public static async Task End(AccountServer server, string folder)
    {
        var path = Path.Combine(folder, FileName);
        var waiting = SafeFile.Read(path, static bytes => JsonSerializer.Deserialize<Waiting>(bytes, AccountFile.Form));
        if (waiting?.Players == null)
            return;
        // Deleted first, so that nobody is thanked twice.
        File.Delete(path);
        File.Delete(path + ".last");
        var time = server.Now - waiting.Since;
        if (time < _shortest || time > _longest)
            return;
        foreach (var id in waiting.Players)
            await server.TryUse(id, player => Mailer.SendThanks(player, (int)time.TotalMinutes));
    }

    private sealed record Waiting(DateTime Since, List<UniqueId> Players);
}
