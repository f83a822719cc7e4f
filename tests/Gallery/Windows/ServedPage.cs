using System.Collections;
using Duskroll.Engine.Storage;
using Duskroll.LocalServer;
using Duskroll.LocalServer.Accounts;
using Duskroll.LocalServer.Content;
using Duskroll.Players;
using Duskroll.Server;
using Duskroll.Shop;
using Duskroll.Ui;

namespace Duskroll.Gallery.Windows;

/// <summary>The page of a window that asks the account server, with a real one behind it. The veteran plays there.</summary>
public abstract class ServedPage : WindowPage
{
    /// <summary>What runs on a day changes with the year; the pages look the same on every day.</summary>
    private static readonly DateTimeOffset _day = new(2026, 12, 24, 8, 0, 0, TimeSpan.Zero);

    public override float ShotAfter => 4;

    protected override void Open(ScreenManager manager)
    {
        // When the page opens again, the server is there and another player comes.
        if (manager.Host.Find<AccountServer>() is not { } server)
        {
            server = new AccountServer(
                GameContent.Read(),
                new TimeAhead(TimeProvider.System, _day - DateTimeOffset.UtcNow),
                Path.Combine(manager.Host.Get<CacheFolder>().Path, AccountServer.FileName));
            manager.Host.Put(server);
            Begin(server);
        }
        manager.Object.Add(new Patience());
        manager.StartRoutine(SignIn(manager, server));
    }

    /// <summary>What the server is told before anybody comes.</summary>
    protected virtual void Begin(AccountServer server)
    {
    }

    /// <summary>What the account has before the player comes.</summary>
    protected virtual void Prepare(LocalServer.Accounts.Player player)
    {
        var (id, publicId, group) = (player.User.id, player.User.publicId, player.User.subLeague);
        Json.Overwrite(player.User, Json.Parse(File.ReadAllText(Path.Combine(ContentFolder.Find("server")!, "veteran.json")))!.AsObject());
        (player.User.id, player.User.publicId, player.User.subLeague) = (id, publicId, group);
    }

    protected abstract void Open(ScreenManager manager, AccountServer server);

    private IEnumerator SignIn(ScreenManager manager, AccountServer server)
    {
        var (id, client) = (UniqueId.Generate(), App.GetMetagameHandlerClient());
        server.Use(id, player =>
        {
            Prepare(player);
            return true;
        }).AsTask().GetAwaiter().GetResult();
        App.UseEnvironment(new AppEnvironment { _url = "127.0.0.1", _port = server.Port });
        App.Env.GUID = id.ToString();
        yield return client.Connect(App.Env);
        var user = client.GetUserProfile(id);
        yield return user;
        App.InitializeUserProfile(user.Result!);
        client.User = App.UserProfile;
        App.OpenStore(App.UserProfile!);
        App.UserProfile!.MarkLeagueSeen();
        Open(manager, server);
    }

    /// <summary>Answers come over the network, which knows nothing of the gallery's clock.</summary>
    private sealed class Patience : Component
    {
        protected override void OnFrame() => Host.WaitForWork(TimeSpan.FromMilliseconds(15));
    }
}
