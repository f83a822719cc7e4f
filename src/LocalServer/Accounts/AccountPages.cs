using System.Collections.Concurrent;
using System.Net;
using System.Text;
using System.Text.Json;
using System.Threading.Tasks;
using Duskroll.LocalServer.Http;
using Microsoft.AspNetCore.Http;

namespace Duskroll.LocalServer.Accounts;

/// <summary>What the account server answers over HTTP: the configuration, letters to be read by whoever is taken for a bot, and the
/// address from which somebody calls.</summary>
public sealed class AccountPages
{
    /// <summary>The page that is told of payments that were none.</summary>
    public const string TrialPayment = "trial-payment";

    /// <summary>The page that signs for the services outside.</summary>
    public const string TrialSignIn = "trial-sign-in";

    /// <summary>The page that lists the games that are recommended.</summary>
    public const string OtherGames = "Pellix.json";

    private readonly AccountServer _server;
    private readonly HttpHost _http;
    private readonly ConcurrentDictionary<UniqueId, string> _letters = [];

    internal AccountPages(AccountServer server, HttpHost http)
    {
        (_server, _http, Port) = (server, http, new Uri(http.Address).Port);
        http.Map("metadata", (context, _) => HttpHost.Send(context, "application/json", server.Configuration.Text));
        http.Map(OtherGames, (context, _) => Send(context, "application/json", Json.Text(Json.Write(server.Promotion.games))));
        http.Map("captcha", SendLetters);
        http.Map("address", static (context, _) => Send(context, "text/plain", $"{context.Connection.RemoteIpAddress?.MapToIPv4()}\n"));
    }

    public int Port { get; }

    /// <summary>What the letters are drawn by.</summary>
    public RandomSource Chance { get; set; } = new((ulong)Random.Shared.NextInt64());

    /// <summary>Whether somebody has read his last picture. Each picture can be answered once.</summary>
    public bool IsRead(UniqueId publicId, string answer) =>
        _letters.TryRemove(publicId, out var letters) && string.Equals(letters, answer.Trim(), StringComparison.OrdinalIgnoreCase);

    /// <summary>Lets games on this machine buy for real money without any.</summary>
    public void TakeTrialPayments() =>
        MapTrial<TrialBilling.Payment>(TrialPayment, async (_, payment) => await _server.Use(payment.UserId, payment.Credit));

    /// <summary>Lets games on this machine be whoever they say at the services outside.</summary>
    public void TakeTrialSignIns() =>
        MapTrial<SignInProofs.User>(TrialSignIn, (context, user) => Send(context, "text/plain", _server.Proofs.Sign(user)));

    private void MapTrial<T>(string path, Func<HttpContext, T, Task> answer) => _http.Map(path, async (context, _) =>
    {
        if (context.Connection.RemoteIpAddress is not { } address || !IPAddress.IsLoopback(address))
            context.Response.StatusCode = StatusCodes.Status403Forbidden;
        else if (await JsonSerializer.DeserializeAsync<T>(context.Request.Body, AccountFile.Form) is { } told)
            await answer(context, told);
    });

    private static Task Send(HttpContext context, string type, string text) => HttpHost.Send(context, type, Encoding.UTF8.GetBytes(text));

    private async Task SendLetters(HttpContext context, string name)
    {
        // Somebody else's question would make his letters the wrong ones.
        if (!UniqueId.TryParse(name, out var publicId) || _server.Find(publicId) is not { Account.IsTakenForBot: true } player
            || _server.FindClient(player.User.id)?.Address.Equals(context.Connection.RemoteIpAddress?.MapToIPv4()) != true)
        {
            context.Response.StatusCode = StatusCodes.Status404NotFound;
            return;
        }
        CaptchaPicture picture;
        lock (_letters)
            picture = new CaptchaPicture(Chance);
        _letters[publicId] = picture.Text;
        context.Response.ContentType = "image/png";
        await context.Response.Body.WriteAsync(picture.Png);
    }
}
