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

/// <summary>Base of pages whose window needs an account server: runs a real one, on which the veteran plays.</summary>
public abstract class ServedPage : WindowPage
{
    /// <summary>A fixed date, since events depend on the day of the year.</summary>
    private static readonly DateTimeOffset _day = new(2026, 12, 24, 8, 0, 0, TimeSpan.Zero);

    public override float ShotAfter => 4;

    protected override void Open(ScreenManager manager)
    {
        // When the page is opened again, the server is already running, and another player signs in.
        if (manager.Host.Find<AccountServer>() is not { } server)
        {
            // On the page's clock: otherwise a machine that draws slowly would lose the connection for its silence.
            var time = manager.Host.Clock.Source;
            server = new AccountServer(
                GameContent.Read(),
                new TimeAhead(time, _day - time.GetUtcNow()),
                Path.Combine(manager.Host.Get<CacheFolder>().Path, AccountServer.FileName));
            manager.Host.Put(server);
            App.GetMetagameHandlerClient().AwaitAnswers();
            Begin(server);
        }
        manager.StartRoutine(SignIn(manager, server));
    }

    /// <summary>Configures the server before the player signs in.</summary>
    protected virtual void Begin(AccountServer server)
    {
    }

    /// <summary>Changes the account before the player signs in.</summary>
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
}
