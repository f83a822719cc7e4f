using System.Collections.Concurrent;
using System.Net;
using System.Text;
using System.Text.Json;
using System.Threading.Tasks;
using Duskroll.LocalServer.Http;
using Microsoft.AspNetCore.Http;

namespace Duskroll.LocalServer.Accounts;

/// <summary>HTTP pages of the account server: the configuration, recommended games, captchas, and the caller's own address.</summary>
public sealed class AccountPages
{
    /// <summary>Page that receives test payments, which cost no money.</summary>
    public const string TrialPayment = "trial-payment";

    /// <summary>Page that signs proofs for test sign-ins.</summary>
    public const string TrialSignIn = "trial-sign-in";

    /// <summary>Page that lists the recommended games.</summary>
    public const string OtherGames = "Pellix.json";

    private readonly AccountServer _server;
    private readonly HttpHost _http;
    private readonly ConcurrentDictionary<UniqueId, string> _captchas = [];

    internal AccountPages(AccountServer server, HttpHost http)
    {
        (_server, _http, Port) = (server, http, new Uri(http.Address).Port);
        http.Map("metadata", (context, _) => HttpHost.Send(context, "application/json", server.Configuration.Text));
        http.Map(OtherGames, (context, _) => Send(context, "application/json", Json.Text(Json.Write(server.Promotion.games))));
        http.Map("captcha", SendCaptcha);
        http.Map("address", static (context, _) => Send(context, "text/plain", $"{context.Connection.RemoteIpAddress?.MapToIPv4()}\n"));
    }

    public int Port { get; }

    /// <summary>Random source for captchas.</summary>
    public RandomSource Chance { get; set; } = new((ulong)Random.Shared.NextInt64());

    /// <summary>Checks the answer to a player's last captcha. Each can be answered once.</summary>
    public bool IsSolved(UniqueId publicId, string answer) =>
        _captchas.TryRemove(publicId, out var letters) && string.Equals(letters, answer.Trim(), StringComparison.OrdinalIgnoreCase);

    /// <summary>Accepts test payments from games on this machine.</summary>
    public void EnableTrialPayments() =>
        MapTrial<TrialBilling.Payment>(TrialPayment, async (_, payment) => await _server.Use(payment.UserId, payment.Credit));

    /// <summary>Accepts test sign-ins from games on this machine: they can be any user of the external services.</summary>
    public void EnableTrialSignIns() =>
        MapTrial<SignInProofs.User>(TrialSignIn, (context, user) => Send(context, "text/plain", _server.Proofs.Sign(user)));

    private void MapTrial<T>(string path, Func<HttpContext, T, Task> answer) => _http.Map(path, async (context, _) =>
    {
        if (context.Connection.RemoteIpAddress is not { } address || !IPAddress.IsLoopback(address))
            context.Response.StatusCode = StatusCodes.Status403Forbidden;
        else if (await JsonSerializer.DeserializeAsync<T>(context.Request.Body, AccountFile.Form) is { } told)
            await answer(context, told);
    });

    private static Task Send(HttpContext context, string type, string text) => HttpHost.Send(context, type, Encoding.UTF8.GetBytes(text));

    private async Task SendCaptcha(HttpContext context, string name)
    {
        // Another player's request would replace the captcha that this one is reading.
        if (!UniqueId.TryParse(name, out var publicId) || _server.Find(publicId) is not { Account.IsTakenForBot: true } player
            || _server.FindClient(player.User.id)?.Address.Equals(context.Connection.RemoteIpAddress?.MapToIPv4()) != true)
        {
            context.Response.StatusCode = StatusCodes.Status404NotFound;
            return;
        }
        CaptchaPicture picture;
        lock (_captchas)
            picture = new CaptchaPicture(Chance);
        _captchas[publicId] = picture.Text;
        context.Response.ContentType = "image/png";
        await context.Response.Body.WriteAsync(picture.Png);
    }
}
