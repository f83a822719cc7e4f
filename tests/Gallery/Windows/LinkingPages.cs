using Duskroll.Engine.Platform;
using Duskroll.LocalServer.Accounts;
using Duskroll.Players;
using Duskroll.Players.Windows;
using Duskroll.Server;
using Duskroll.Social.Linking;
using Duskroll.Social.Linking.Windows;
using Duskroll.Ui;

namespace Duskroll.Gallery.Windows;

/// <summary>The Google account is linked to another player, the Facebook account to none; at Apple, the player isn't signed in.</summary>
public class LinkingPage : ServedPage
{
    public override string Name => "windows/linking";

    public override Type Window => typeof(LinkAccountFoundWindow);

    /// <summary>The window checks the linked accounts after a while.</summary>
    public override float ShotAfter => 8;

    protected virtual bool HasOther => true;

    protected override void Open(ScreenManager manager, AccountServer server)
    {
        var services = new ScriptedSignIn
        {
            Proving = (provider, account, answer) => answer(server.Proofs.Sign(new(provider, account.Id, account.Email))),
        };
        // A new player each time the page is opened, since each address can only be linked once.
        var google = $"{Guid.NewGuid()}";
        var address = $"{google}@example.org";
        services.Accounts[SignInServices.Google] = services.SignedIn[SignInServices.Google] = new(google, "Mara Lind", address);
        services.Accounts[SignInServices.Facebook] = services.SignedIn[SignInServices.Facebook] = new("2", "Mara Lind", "mara@example.org");
        services.Accounts[SignInServices.Apple] = new("3", "Mara");
        manager.Host.Get<PlatformServices>().SignIn = services;
        server.Use(HasOther ? UniqueId.Generate() : App.UserProfile!.Id, player =>
        {
            if (HasOther)
            {
                Prepare(player);
                (player.User.name, player.User.activeTankId) =
                    ("Old Mara", player.Data.Tanks.First(static tank => tank.Name == "Duskfall").UniqueId);
                player.AddTank(player.User.activeTankId);
            }
            player.Link(SignInServices.Google, address, server.Proofs.Sign(new(SignInServices.Google, google, address)), default);
            return true;
        }).AsTask().GetAwaiter().GetResult();
        AccountPlatformLoader.Load();
        LinkAccountFoundWindow.Open();
    }
}

public sealed class LinkedPage : LinkingPage
{
    public override string Name => "windows/linking-safe";

    protected override bool HasOther => false;
}

/// <summary>The player's profile, which leads to the window.</summary>
public sealed class OwnProfileToLinkPage : ServedPage
{
    public override string Name => "windows/profile-not-linked";

    public override Type Window => typeof(LocalUserProfileWindow);

    protected override void Open(ScreenManager manager, AccountServer server)
    {
        manager.Host.Get<PlatformServices>().SignIn = new ScriptedSignIn { Accounts = { [SignInServices.Google] = new("1", "Mara Lind") } };
        LocalUserProfileWindow.Open();
    }
}
