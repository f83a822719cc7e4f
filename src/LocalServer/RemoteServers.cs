using System.Net;
using System.Net.Http;
using System.Net.NetworkInformation;
using System.Net.Sockets;
using System.Text.Json;
using System.Threading.Tasks;
using Duskroll.Core;
using Duskroll.Core.Assets;
using Duskroll.Core.Clocks;
using Duskroll.Core.Web;
using Duskroll.Engine.Platform;
using Duskroll.Engine.Web;
using Duskroll.LocalServer.Accounts;
using Duskroll.Server;

namespace Duskroll.LocalServer;

/// <summary>Connects a game to servers in other processes, on this machine or another, at their usual ports.</summary>
public static class RemoteServers
{
    public const int ContentPort = 8070;
    public const int AccountsPort = 8071;
    public const int PagesPort = 8072;
    public const int ChatPort = 8073;
    public const int ChatHistoryPort = 8074;

    /// <summary>UDP ports of battles, while the servers are open to other machines.</summary>
    public const int FirstRoomPort = 8100;
    public const int LastRoomPort = 8999;

    /// <summary>Long, because a server that hangs may still accept the payment when it goes on.</summary>
    private static readonly TimeSpan _timeout = TimeSpan.FromSeconds(30);

    /// <summary>Connects a game to the servers. Open ones are recognised by their certificate, a file that they provide, which may lie in
    /// any of <paramref name="folders"/>. Without one, this throws an <see cref="IOException"/> that tells the player to put it into the
    /// first.</summary>
    public static void Use(Host game, string host, params string[] folders)
    {
        var isHere = IsHere(host);
        using var _ = game.Enter();
        var validator = game.Get<CertificateValidator>();
        if (!TryAllowCertificates(validator, folders) && UsesTls())
        {
            var isThere = File.Exists(Path.Combine(folders[0], ServerCertificate.PublicFile));
            throw new IOException(
                $"Ask whoever runs the servers at {host} for the file {ServerCertificate.PublicFile}, and put it into {folders[0]}."
                    + (isThere ? " The one that is there is damaged." : ""));
        }
        // The player may put the right file in place while the game is running.
        validator.Renew = () => TryAllowCertificates(validator, folders);
        game.Get<WebAccess>().Trust = validator.ValidateServerCertificate;
        var assets = $"http://{host}:{ContentPort}/assets/";
        // Servers on this machine share its clock.
        if (!isHere)
            game.Get<TimeServers>().NtpHosts = TimeServers.PublicNtpHosts;
        App.UseTimeServer($"http://{host}:{ContentPort}/");
        App.UseEnvironment(new AppEnvironment { _url = host, _port = AccountsPort, FindSSL = UsesTls, _assetsUrl = assets });
        App.GetMetagameHandlerClient().AddressEchoUrl = $"http://{host}:{PagesPort}/address";
        Task.Run(() => OfferAssets(game, host, assets));

        // Open servers expect TLS from games on their own machine, too, and may start after the game.
        bool UsesTls() => !isHere || AreOpen(AccountsPort);
    }

    /// <summary>Enables test purchases, if the servers run on this machine and were started for that.</summary>
    public static void TryPurchases(Host game, string host, Action<ScriptedBilling.Product, Action<bool>> page)
    {
        if (IsHere(host))
        {
            TrialBilling.Open(game, (payment, answer) => Task.Run(async () =>
            {
                var isTaken = await Ask(host, AccountPages.TrialPayment, payment) != null;
                game.Post(() => answer(isTaken));
            })).Page = page;
        }
    }

    /// <summary>Enables test sign-ins at external services, if the servers run on this machine and were started for that.</summary>
    public static void TrySignIn(Host game, string host, string name, Action<string, ISignIn.Account, Action<ISignIn.Account?>> ask)
    {
        if (IsHere(host))
        {
            TrialSignIn.Open(game, name, ask, (user, answer) => Task.Run(async () =>
            {
                var proof = await Ask(host, AccountPages.TrialSignIn, user);
                game.Post(() => answer(proof ?? ""));
            }));
        }
    }

    /// <summary>Whether this machine's running servers let other machines connect.</summary>
    internal static bool AreOpen(int port)
    {
        try
        {
            return IPGlobalProperties.GetIPGlobalProperties().GetActiveTcpListeners().Contains(new(IPAddress.Any, port));
        }
        catch (Exception e) when (e is IOException or NetworkInformationException)
        {
            Log.Info($"Whether the running servers are open is unknown: {e.Message}");
            return false;
        }
    }

    /// <summary>This machine's IPv4 addresses in networks that have a router.</summary>
    internal static List<IPAddress> FindAddresses() =>
    [
        .. NetworkInterface.GetAllNetworkInterfaces()
            .Where(static network => network.OperationalStatus == OperationalStatus.Up)
            .Select(static network => network.GetIPProperties())
            .Where(static network => network.GatewayAddresses.Count > 0)
            .SelectMany(static network => network.UnicastAddresses, static (_, own) => own.Address)
            .Where(static address => address.AddressFamily == AddressFamily.InterNetwork),
    ];

    private static bool IsHere(string host) =>
        host == "localhost" || (IPAddress.TryParse(host, out var address) && IPAddress.IsLoopback(address));

    /// <summary>No proxy reaches the servers on this machine.</summary>
    private static HttpClient MakeClient(string host) =>
        new(new SocketsHttpHandler { UseProxy = !IsHere(host) }) { Timeout = _timeout };

    /// <summary>Response of a page of the account server; null when it refuses or isn't reachable.</summary>
    private static async Task<string?> Ask(string host, string page, object about)
    {
        try
        {
            using var client = MakeClient(host);
            using var content = new ByteArrayContent(JsonSerializer.SerializeToUtf8Bytes(about, AccountFile.Form));
            using var answer = await client.PostAsync($"http://{host}:{PagesPort}/{page}", content);
            return answer.IsSuccessStatusCode ? await answer.Content.ReadAsStringAsync() : null;
        }
        catch (Exception e) when (e is HttpRequestException or OperationCanceledException)
        {
            Log.Info($"The account server didn't answer {page}: {e.Message}");
            return null;
        }
    }

    /// <summary>Accepts the certificates that lie in these folders. Returns false, and changes nothing, when there are none.</summary>
    private static bool TryAllowCertificates(CertificateValidator validator, string[] folders)
    {
        var certificates = ServerCertificate.FindPublic(folders);
        if (certificates.Count > 0)
            validator.Allow(certificates);
        return certificates.Count > 0;
    }

    private static async Task OfferAssets(Host game, string host, string assets)
    {
        try
        {
            using var client = MakeClient(host);
            var catalogue = AssetsDataId.LoadFromJson(await client.GetStringAsync($"{assets}{AssetsDataId.DefaultName}.json"));
            game.Post(() => App.UseAssetServer(assets, catalogue));
        }
        catch (Exception e)
        {
            Log.Warning($"Fetching the list of content failed, the installed content is used: {e.Message}");
        }
    }
}
