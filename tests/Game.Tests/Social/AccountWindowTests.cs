/*
 * Runs the account window frame by frame against a ScriptedSignIn that stands in for the
 * platform's sign-in services. One test links two services that belong to different accounts and
 * switches between them, the other leaves a sign-in unanswered. Each test has to put its
 * ScriptedSignIn into PlatformServices before the window opens and a sign-in starts. Results are
 * read from the labels, buttons and link states that the window shows after enough frames.
 */
using Duskroll.Engine.Interface;
using Duskroll.Engine.Platform;
using Duskroll.Server;
using Duskroll.Social.Linking;
using Duskroll.Social.Linking.Windows;
using Duskroll.Tests.Accounts;
using Duskroll.Tests.Ui;
using static Duskroll.Social.Linking.LinkAccountBase;

namespace Duskroll.Tests.Social;

public sealed class AccountWindowTests : WindowTest
{
    /// <summary>When sign-ins lead to different accounts, the player can look through them and choose one.</summary>
    [Fact]
    public void OfTwoAccountsEitherCanBeChosen()
    {
        var services = new ScriptedSignIn
        {
            Proving = (provider, account, answer) => answer(Server.Proofs.Sign(new(provider, account.Id, account.Email))),
        };
        Host.Get<PlatformServices>().SignIn = services;
        // SignIn() in the loop moves on to another account, so the id is kept to come back with
        // SignIn(own).
        var own = Profile.Id;
        foreach (var (provider, name) in ((string, string)[])[(SignInServices.Facebook, "Ann"), (SignInServices.Apple, "Bo")])
        {
            // Both services use the id "7", so only the provider tells the two links apart.
            services.Accounts[provider] = new("7", "mara", "");
            SignIn();
            Change(player =>
            {
                player.User.name = name;
                player.Link(provider, "7", Server.Proofs.Sign(new(provider, "7", "")), default);
            });
        }
        SignIn(own);
        LinkAccountFoundWindow.Open();
        var window = Manager.Take<LinkAccountFoundWindow>();
        Frames(30, 0.02);
        foreach (var link in (ILinkAccount[])[FacebookLinkAccount.AccountInstance!, AppleLinkAccount.AccountInstance!])
        {
            link.ShowNativeLogin();
            FramesUntil(() => link.State == LinkState.Linked);
        }
        Await(() => Shows("Ann"));
        Frames(30, 0.02);
        Assert.False(Shows("Bo"));
        Press(window.GetAllBelow<AppleUIBlock>().Single().GetAllBelow<Button>().Last(static button => button.ActiveInScene));
        Await(() => Shows("Bo"));
        Assert.False(Shows("Ann"));
        // The button names the next service after the first press.
        var signOut = window.GetAllBelow<Button>().Single(static button => button.Text == "Sign out of Apple");
        // The presses come 0.23 seconds apart (10 frames of 0.023). The button must still offer
        // Facebook at the end, so the hasty presses after the first may not sign out of that too.
        for (var press = 0; press < 6; press++)
        {
            PressInHaste(signOut);
            Frames(10, 0.023);
        }
        Assert.Equal("Sign out of Facebook", signOut.Text);

        bool Shows(string name) => window.GetAllBelow<Label>().Any(label => label.ActiveInScene && label.Text == name);
    }

    /// <summary>The service's dialog was closed without an answer, so the sign-in times out.</summary>
    [Fact]
    public void ASignInThatNeverEndsCanBeBegunAnew()
    {
        var asked = 0;
        // Asking only counts and never answers, which leaves the link in Authenticating.
        var services = new ScriptedSignIn { Asking = (_, _, _) => asked++ };
        services.Accounts[SignInServices.Facebook] = new("7", "mara", "");
        Host.Get<PlatformServices>().SignIn = services;
        LinkAccountFoundWindow.Open();
        Frames(30, 0.02);
        var row = Manager.Take<LinkAccountFoundWindow>().GetAllBelow<FacebookUIBlock>().Single();
        for (var time = 1; time <= 2; time++)
        {
            // Single throws unless the row offers "Sign in" again, so the second round also proves
            // that the first one ended.
            PressInHaste(row.GetAllBelow<Label>().Single(static label => label.Text == "Sign in"));
            Frames(2);
            Assert.Equal((time, LinkState.Authenticating), (asked, row.Link!.State));
            Assert.DoesNotContain(row.GetAllBelow<Button>(), static button => button is { ActiveInScene: true, Text.Length: > 0 });
            // 600 frames of 0.33 seconds make 198 seconds, enough for the sign-in to time out.
            Frames(600, 0.33);
        }
        Assert.Equal(LinkState.LoginNeeded, row.Link!.State);
    }
}
