using System.Threading;
using Duskroll.Core;
using Duskroll.Engine.Platform;
using Duskroll.LocalServer.Accounts;
using Duskroll.LocalServer.Chat;
using Duskroll.LocalServer.Content;
using Duskroll.LocalServer.Http;
using Duskroll.LocalServer.Storage;
using Duskroll.Server;
using Microsoft.Data.Sqlite;
using Task = System.Threading.Tasks.Task;

namespace Duskroll.LocalServer;

/// <summary>The servers that a game starts for itself. They start in the background, and the game is notified when each is ready.</summary>
public sealed class LocalServers : IDisposable
{
    /// <summary>Pause before the next attempt to start.</summary>
    private static readonly TimeSpan _pause = TimeSpan.FromSeconds(5);

    private readonly CancellationTokenSource _end = new();
    private readonly Host _game;
    private readonly string _folder;
    private readonly bool _triesPromotions;
    private readonly Task _start;
    private HttpHost? _http;
    private AccountServer? _accounts;
    private AssetServer? _assets;
    private TrialPromotion? _promotion;

    /// <summary>Accounts and packed bundles are kept in <paramref name="folder"/>. <paramref name="triesPromotions"/> adds links to a
    /// sample store page and another game.</summary>
    public LocalServers(Host game, string folder, bool triesPromotions = false)
    {
        (_game, _folder, _triesPromotions) = (game, folder, triesPromotions);
        _start = Task.Run(Start);
    }

    /// <summary>Enables test purchases, which cost nothing. <paramref name="page"/> shows the store's dialog.</summary>
    public void TryPurchases(Action<ScriptedBilling.Product, Action<bool>> page) => TrialBilling.Open(_game, () => _accounts).Page = page;

    /// <summary>Enables test sign-ins at external services. <paramref name="ask"/> asks the player for his permission.</summary>
    public void TrySignIn(string name, Action<string, ISignIn.Account, Action<ISignIn.Account?>> ask) =>
        TrialSignIn.Open(_game, name, ask, (user, answer) => answer(_accounts?.Proofs.Sign(user) ?? ""));

    public void Dispose()
    {
        _end.Cancel();
        _start.GetAwaiter().GetResult();
        _promotion?.Dispose();
        _accounts?.Dispose();
        _assets?.Dispose();
        _http?.Dispose();
    }

    private async Task Start()
    {
        while (!_end.IsCancellationRequested)
        {
            try
            {
                Open();
                return;
            }
            catch (Exception e) when (e is IOException or SqliteException)
            {
                // The files are in use, or the disk is full. Both can change.
                Log.Warning($"The servers of this machine can't start now: {e.Message}");
                var address = e is FileInUseException ? "localhost" : null;
                _game.Post(() => App.ServerFault = new(address, e.Message, (float)_pause.TotalSeconds));
                await Task.WhenAny(Task.Delay(_pause, _end.Token));
            }
            catch (Exception e)
            {
                // Nobody awaits this task, so the error is reported here.
                Log.Error("The servers of this machine can't start", e);
                _game.Post(() => App.ServerFault = new(RunningAt: null, e.Message.Split('\n')[0], 0));
                return;
            }
        }
    }

    private void Open()
    {
        var time = _game.Clock.Source;
        if (_http == null)
        {
            _http = new HttpHost(time);
            _game.Post(() => App.UseTimeServer(_http.Address));
        }
        Directory.CreateDirectory(_folder);
        var accounts = new AccountServer(GameContent.Read(), time, Path.Combine(_folder, AccountServer.FileName), http: _http);
        try
        {
            accounts.Chat = new ChatServer(accounts.ChatAccounts, time, _folder);
        }
        catch
        {
            accounts.Dispose();
            throw;
        }
        _accounts = accounts;
        _promotion = _triesPromotions ? new TrialPromotion(accounts) : null;
        var assets = _assets = new AssetServer(_http, Path.Combine(_folder, AssetServer.FolderName));
        var environment = new AppEnvironment { _url = "127.0.0.1", _port = accounts.Port, _assetsUrl = assets.Url };
        _game.Post(() =>
        {
            App.GetMetagameHandlerClient().AddressEchoUrl = _http.Address + "address";
            App.UseEnvironment(environment);
        });
        _ = Task.Run(() => Offer(assets));
    }

    private void Offer(AssetServer assets)
    {
        try
        {
            var catalogue = assets.Catalogue;
            _game.Post(() => App.UseAssetServer(assets.Url, catalogue));
        }
        catch (OperationCanceledException)
        {
            // The game has ended first.
        }
        catch (Exception e)
        {
            Log.Error("The content can't be packed", e);
        }
    }
}
