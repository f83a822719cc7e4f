/*
 * Tests how accounts are linked with sign-in services, by running the game's link accounts against
 * a local server and a scripted sign-in service. The constructor gives the service an account per
 * provider and lets it prove sign-ins with proofs that the server signs itself. Tests of the
 * game's side call ShowNativeLogin, which leads to Empty or Linked, then LinkUser, Remove or
 * LoadLinkedUser, and run frames until the expected state is reached. Tests of the server's side
 * work on players directly through Server.Use. The callbacks in the shared sign-in service are
 * replaced where a test needs a cancelled, missing, late or wrong answer, and this has to happen
 * before the step that asks for it.
 */
using Duskroll.Core.Managers;
using Duskroll.Engine.Platform;
using Duskroll.LocalServer.Accounts;
using Duskroll.Players;
using Duskroll.Server;
using Duskroll.Social.Linking;
using static Duskroll.Social.Linking.LinkAccountBase;

namespace Duskroll.Tests.Accounts;

/// <summary>Linking accounts with sign-in services, from the service's dialog to the stored account.</summary>
public sealed class LinkingTests : AccountServerTest
{
    private readonly ScriptedSignIn _services = new();
    /// <summary>
    /// Stays empty unless a test adds it to a link's OnLinkFailEvent.
    /// </summary>
    private readonly List<LinkFail> _failures = [];

    public LinkingTests()
    {
        Be("mara");
        // The proof covers provider, id and address, and comes from the same Server.Proofs that
        // the server's players are given proofs from, so by default a sign-in is accepted.
        _services.Proving = (provider, account, answer) => answer(Server.Proofs.Sign(new(provider, account.Id, account.Email)));
        Host.Get<PlatformServices>().SignIn = _services;
        // App.UserGUID is read when a resync happens, not here, so the resync signs in whichever
        // account is current by then.
        Host.Put<IConnectionKeeper>(new Keeper(() => SignIn(App.UserGUID)));
    }

    /// <summary>
    /// Read again at each use instead of being kept in a field, because Forget resets the Facebook
    /// link in the middle of a test.
    /// </summary>
    private static FacebookLinkAccount Facebook => FacebookLinkAccount.AccountInstance!;

    private static GooglePlayLinkAccount Google => GooglePlayLinkAccount.AccountInstance!;

    /// <summary>A linked sign-in leads to the account from another machine, with everything that the player owns.</summary>
    [Fact]
    public void ALinkedAccountIsFoundAgainFromAnotherOne()
    {
        SignIn();
        var (first, publicId) = (Profile.Id, Profile.PublicId);
        // An amount that a new account wouldn't have by chance, so that finding 777 later shows
        // that the old account's belongings came along.
        Change(player => player.User.softCurrency = 777);
        // Empty means that the player is signed in with the service, but that no account is linked
        // with this sign-in yet.
        LogIn(Facebook, LinkState.Empty);
        Facebook.LinkUser();
        Until(Facebook, LinkState.Linked);
        Assert.Equal((publicId, true, true), (Facebook.LinkedUser!.PublicId, Profile.AccountSynced, Kept().facebookSync));

        // Another machine, which has created a new account.
        Forget();
        SignIn();
        Assert.NotEqual(first, Profile.Id);
        // The same sign-in now ends in Linked without LinkUser, because the server already knows
        // an account for it. The game still plays the new account until LoadLinkedUser is called.
        LogIn(Facebook, LinkState.Linked);
        Assert.Equal(publicId, Facebook.LinkedUser!.PublicId);
        Facebook.LoadLinkedUser();
        FramesUntil(() => Profile.Id == first);
        Assert.Equal((777, true), (Profile.SoftCurrency, Profile.AccountSynced));

        // The next day the link is found without a dialog, and can be removed without losing the account.
        Forget(keepsPreferences: true);
        SignIn(first);
        // Stands in for ShowNativeLogin here: the notice that the profile has arrived makes the
        // link look up the remembered sign-in.
        App.NotifyServerSyncDone();
        Until(Facebook, LinkState.Linked);
        Facebook.Remove();
        Until(Facebook, LinkState.LoginNeeded);
        // The link's state changes in the game, so the stored account is waited for separately.
        FramesUntil(() => !Kept().facebookSync);
        Assert.Equal((first, first), (App.UserGUID, Profile.Id));
        // Ending in Empty rather than Linked shows that the server has dropped the link, not just
        // the game.
        LogIn(Facebook, LinkState.Empty);
    }

    /// <summary>A linked account that was found earlier is shown without a dialog; switching to it needs a new proof of the
    /// sign-in.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void NobodyIsMovedWhenTheWayToTheOtherAccountFails(bool works)
    {
        SignIn();
        var first = Profile.Id;
        LogIn(Facebook, LinkState.Empty);
        Facebook.LinkUser();
        Until(Facebook, LinkState.Linked);
        // Keeps the remembered sign-in while the next SignIn creates another account. The second
        // player therefore sees a link that leads to the first.
        Forget(keepsPreferences: true);
        SignIn();
        var second = Profile.Id;
        App.NotifyServerSyncDone();
        Until(Facebook, LinkState.Linked);
        // Kept so that the failing case can put the working proof back for its later sign-in.
        var prove = _services.Proving;
        if (!works)
            _services.Proving = static (_, _, answer) => answer("");
        Facebook.LoadLinkedUser();
        // Waiting for the end of Authenticating covers both cases, since the state that follows
        // differs between them.
        FramesUntil(() => Facebook.State != LinkState.Authenticating);
        if (works)
        {
            FramesUntil(() => Profile.Id == first);
            return;
        }
        // A later sign-in that succeeds doesn't switch accounts by itself.
        Assert.Equal(LinkState.LoginNeeded, Facebook.State);
        _services.Proving = prove;
        LogIn(Facebook, LinkState.Linked);
        // There is no event for a switch that doesn't happen, so some frames run to give a wrong
        // one the time to show itself.
        Frames(100, 0.05);
        Assert.Equal(second, Profile.Id);
    }

    /// <summary>Two players link the same sign-in at the same time, and only one of them succeeds.</summary>
    [Fact]
    public void OfTwoWhoLinkASignInAtOnceOneIsRefused()
    {
        // Has to come before the blocking GetResult calls: a wait on a thread that is also needed
        // to continue the awaited work would not end.
        LeaveContext();
        // Whether the two attempts really overlap depends on timing, hence the many rounds. Each
        // round has its own name, so a link from an earlier round can't decide it.
        for (var round = 0; round < 300; round++)
        {
            var (name, proof) = ($"mara{round}", Server.Proofs.Sign(new(SignInServices.Facebook, $"mara{round}", "")));
            UniqueId[] players = [UniqueId.Generate(), UniqueId.Generate()];
            // Both accounts are opened once before the race, so that the tasks below compete over
            // the link and not over opening an account.
            foreach (var id in players)
                Server.Use(id, static _ => true).AsTask().GetAwaiter().GetResult();
            var linked = System.Threading.Tasks.Task.WhenAll(players.Select(id => System.Threading.Tasks.Task.Run(() => Link(id))))
                .GetAwaiter().GetResult();
            // Assert.Single fails for no winner as well as for two. With linked = [false, true] it
            // returns place 1, so the owner is players[1].
            var owner = players[Assert.Single(Enumerable.Range(0, 2), place => linked[place])];
            Assert.Equal(owner, Server.SignIns.Find(SignInServices.Facebook, name)!.id);

            // The full name is needed because plain Task is the game's own type here, the one with
            // IsFinished.
            async System.Threading.Tasks.Task<bool> Link(UniqueId id)
            {
                try
                {
                    return await Server.Use(id, player =>
                    {
                        player.Link(SignInServices.Facebook, name, proof, UrResponseCode.UR_FB_ACCOUNT_ALREADY_ASSOCIATED);
                        return true;
                    });
                }
                catch (Refusal)
                {
                    // Just a Refusal counts as losing the race. Another exception passes through
                    // WhenAll and fails the test.
                    return false;
                }
            }
        }
    }

    [Fact]
    public void GoogleLinksByItselfAndByTheAddress()
    {
        SignIn();
        // Google goes on to Linked within the login, with no call to LinkUser.
        LogIn(Google, LinkState.Linked);
        // The account stores the e-mail address for Google, where the other services are stored
        // with their id.
        Change(
            player => Assert.Equal(
                ("mara@example.org", true), (player.Account.SignIns[SignInServices.Google], player.User.googleplaySync)));
        Google.Logout();
        Be("somebody");
        // Without an e-mail address the Google account can't be identified, and the player isn't asked again.
        _services.Asking = static (_, account, answer) => answer(account with { Email = "" });
        LogIn(Google, LinkState.LoginNeeded);
        // A profile notice can start a sign-in by itself, as other tests rely on. After a login
        // without an address it must not.
        App.NotifyServerSyncDone();
        Frames(100, 0.05);
        Assert.Equal(LinkState.LoginNeeded, Google.State);
    }

    /// <summary>Link state and error for each answer of the sign-in service or the server.</summary>
    [Theory]
    [InlineData("cancelled", LinkState.LoginNeeded, null)]
    [InlineData("no proof", LinkState.LoginNeeded, null)]
    [InlineData("never", LinkState.LoginNeeded, null)]
    [InlineData("line cut", LinkState.LoginNeeded, null)]
    [InlineData("444", LinkState.Empty, LinkFail.InvalidInfos)]
    [InlineData("446", LinkState.Empty, LinkFail.GTAlreadyLinked)]
    [InlineData("449", LinkState.Empty, LinkFail.InvalidInfos)]
    public void EachAnswerHasItsPlace(string answer, LinkState state, LinkFail? failure)
    {
        SignIn();
        Facebook.OnLinkFailEvent += _failures.Add;
        // A null account is the service's way to say that the player closed the dialog.
        if (answer == "cancelled")
            _services.Asking = static (_, _, decide) => decide(null);
        if (answer == "no proof")
            _services.Proving = static (_, _, prove) => prove("");
        if (answer == "never")
            _services.Proving = static (_, _, _) => { };
        Facebook.ShowNativeLogin();
        // With no answer coming, just the passing of time can end the authentication, so the
        // frames are given larger steps than elsewhere.
        if (answer == "never")
            Frames(100, 0.3);
        FramesUntil(() => Facebook.State != LinkState.Authenticating);
        // These cases go wrong in the second step, so the login has to succeed first. "line cut"
        // is named separately because it raises no failure and would be missed by the check for
        // null.
        if (failure != null || answer == "line cut")
        {
            Assert.Equal(LinkState.Empty, Facebook.State);
            LeaveContext();
            if (answer == "444")
                _services.Proving = static (_, _, prove) => prove("forged.proof");
            // Gives the account another Facebook id, "7", behind the game's back. The game still
            // shows Empty and tries to link its own id, which the server then refuses.
            if (answer == "446")
                Change(
                    player => player.Link(
                        SignInServices.Facebook, "7", Server.Proofs.Sign(new(SignInServices.Facebook, "7", "")), default));
            // Changed after the login, so that the empty id reaches LinkUser and not the dialog.
            if (answer == "449")
                _services.SignedIn[SignInServices.Facebook] = new("", "Nobody");
            Facebook.LinkUser();
            // Comes directly after LinkUser, while its request is still under way.
            if (answer == "line cut")
                Client.Disconnect();
            FramesUntil(() => Facebook.State != LinkState.Linking);
        }
        Assert.Equal(state, Facebook.State);
        // An expected null stands for no event at all. For "444" the list has to be exactly
        // [InvalidInfos], so an event that is raised twice fails as well.
        Assert.Equal(failure == null ? [] : [failure.Value], _failures);
    }

    /// <summary>Another account links the sign-in between this one's check and its own attempt.</summary>
    [Theory]
    [InlineData(SignInServices.Facebook)]
    [InlineData(SignInServices.Google)]
    [InlineData(SignInServices.Apple)]
    public void ASignInThatIsTakenIsNotLinkedAgain(string service)
    {
        SignIn();
        // Taken before the second SignIn, which replaces Profile: this account is the rival, and
        // the next one is the one being played.
        var (quicker, asked, prove) = (Profile.Id, 0, _services.Proving);
        SignIn();
        _services.Proving = (provider, account, answer) =>
        {
            // The first proof serves the check after the login, the second one the link itself.
            // Linking the rival at the second puts it exactly between the two.
            if (++asked == 2)
            {
                // Has to be the same key under which the game's own attempt will link, or the two
                // wouldn't collide.
                var id = service == SignInServices.Google ? account.Email : account.Id;
                Server.Use(quicker, player =>
                {
                    player.Link(provider, id, Server.Proofs.Sign(new(provider, account.Id, account.Email)), default);
                    return true;
                }).AsTask().GetAwaiter().GetResult();
            }
            // Passed on after the rival's link has been completed, so the game's attempt loses in
            // every run.
            prove(provider, account, answer);
        };
        ILinkAccount link = service == SignInServices.Facebook ? Facebook
            : service == SignInServices.Google ? Google
            : AppleLinkAccount.AccountInstance!;
        link.OnLinkFailEvent += _failures.Add;
        link.ShowNativeLogin();
        // Google links without a second step.
        if (service != SignInServices.Google)
        {
            Until(link, LinkState.Empty);
            link.LinkUser();
        }
        // The failure is waited for rather than the state, because the state is already Empty
        // before LinkUser is called.
        FramesUntil(() => _failures.Count > 0);
        Assert.Equal((LinkState.Empty, LinkFail.SocialAlreadyLinked), (link.State, _failures[0]));
    }

    /// <summary>A link that can't be removed stays, for now. One that was already removed on another machine goes, whether the player
    /// removes it here, too, or only gets his next profile.</summary>
    [Theory]
    [InlineData("cut off", LinkState.Linked)]
    [InlineData("removed", LinkState.LoginNeeded)]
    [InlineData("removed, next profile", LinkState.Empty)]
    public void ALinkThatCantBeTakenAwayStays(string what, LinkState state)
    {
        SignIn();
        LogIn(Facebook, LinkState.Empty);
        Facebook.LinkUser();
        Until(Facebook, LinkState.Linked);
        // Removes the link on the server alone, so that the game goes on showing Linked.
        if (what != "cut off")
            Change(
                player => player.Unlink(
                    SignInServices.Facebook, Facebook.Platform.UserId,
                    Server.Proofs.Sign(new(SignInServices.Facebook, Facebook.Platform.UserId, ""))));
        // The fetched profile no longer has the link, but the player is still signed in with the
        // service. That gives Empty, where a removal by hand gives LoginNeeded.
        if (what == "removed, next profile")
        {
            Fetch();
            App.NotifyServerSyncDone();
            Until(Facebook, state);
            return;
        }
        var removal = (Task)Facebook.Remove()!;
        if (what == "cut off")
            Client.Disconnect();
        FramesUntil(() => removal.IsFinished);
        // Cut off, the removal ends with an exception and the link stays. When the link is already
        // gone, it ends without one, as if it had just been removed.
        Assert.Equal((what == "cut off", state), (removal.Exception != null, Facebook.State));
    }

    [Fact]
    public void WhoHasNoNameIsOfferedTheOneThatHeHasElsewhere()
    {
        SignIn();
        Assert.StartsWith("Player", SocialExtension.ProposeName(), StringComparison.Ordinal);
        LogIn(Facebook, LinkState.Empty);
        Assert.Equal("mara", SocialExtension.ProposeName());
        // With no accounts left at the service the proposal is empty, and doesn't go back to the
        // one starting with "Player".
        _services.Accounts.Clear();
        Assert.Equal("", SocialExtension.ProposeName());
    }

    /// <summary>Of two links, only the one that was removed on another machine disappears.</summary>
    [Fact]
    public void EachLinkIsKnownByItself()
    {
        SignIn();
        LogIn(Facebook, LinkState.Empty);
        Facebook.LinkUser();
        Until(Facebook, LinkState.Linked);
        LogIn(Google, LinkState.Linked);
        var there = _services.Accounts[SignInServices.Facebook];
        Change(
            player => player.Unlink(
                SignInServices.Facebook, there.Id, Server.Proofs.Sign(new(SignInServices.Facebook, there.Id, there.Email))));
        // Signs the same account in again, which brings the game the profile without the Facebook
        // link.
        SignIn(Profile.Id);
        App.NotifyServerSyncDone();
        Until(Facebook, LinkState.Empty);
        Until(Google, LinkState.Linked);
    }

    /// <summary>When two accounts link the same sign-in at once, the second is refused even if the first isn't stored yet.</summary>
    [Fact]
    public void OneSignInLeadsToOneAccount()
    {
        SignIn();
        var first = Profile.Id;
        SignIn();
        var (second, proof) = (Profile.Id, Server.Proofs.Sign(new(SignInServices.Apple, "1", "")));
        LeaveContext();
        // The second attempt runs inside the first one's Use, so the first player has called Link
        // but isn't finished. The sign-in must therefore be taken from the moment of Link, not
        // from the moment of storing.
        Server.Use(first, one =>
        {
            one.Link(SignInServices.Apple, "1", proof, default);
            Assert.Throws<Refusal>(() => Server.Use(second, other =>
            {
                other.Link(SignInServices.Apple, "1", proof, default);
                return true;
            }).AsTask().GetAwaiter().GetResult());
            return true;
        }).AsTask().GetAwaiter().GetResult();
    }

    /// <summary>Links and removals that couldn't be stored have no effect.</summary>
    [Fact]
    public void ASignInLeadsWhereItIsKept()
    {
        SignIn();
        var first = Profile.Id;
        SignIn();
        var (second, proof) = (Profile.Id, Server.Proofs.Sign(new(SignInServices.Apple, "1", "")));
        LeaveContext();
        // The steps build on each other: the second player can link just because this link was
        // undone, and is still found below because its failed removal was undone, too.
        Use(first, player => player.Link(SignInServices.Apple, "1", proof, default), isKept: false);
        Use(second, player => player.Link(SignInServices.Apple, "1", proof, default));
        Use(second, player => player.Unlink(SignInServices.Apple, "1", proof), isKept: false);
        Use(first, player => Assert.Equal(second, player.FindLinked(SignInServices.Apple, "1", proof).userId));
        Use(second, player => player.Unlink(SignInServices.Apple, "1", proof));
        // Succeeds because the removal before it was kept, which frees the sign-in for another
        // account.
        Use(first, player => player.Link(SignInServices.Apple, "1", proof, default));

        void Use(UniqueId id, Action<LocalServer.Accounts.Player> change, bool isKept = true)
        {
            var end = Record.Exception(() => Server.Use(id, player =>
            {
                change(player);
                // Thrown after the change was made, like a failure while storing, so the server
                // has something to undo.
                return isKept ? true : throw new IOException("The disk is full");
            }).AsTask().GetAwaiter().GetResult());
            // Comparing the message tells the planned failure from a Refusal, which would mean
            // that an earlier step had left something behind.
            Assert.Equal(isKept ? null : "The disk is full", end?.Message);
        }
    }

    /// <summary>The player links the sign-in again while the server still processes the removal.</summary>
    [Fact]
    public void WhoLinksAgainAtOnceIsFound()
    {
        SignIn();
        var (id, proof) = (Profile.Id, Server.Proofs.Sign(new(SignInServices.Apple, "1", "")));
        LeaveContext();
        Use(player => player.Link(SignInServices.Apple, "1", proof, default)).GetAwaiter().GetResult();
        for (var i = 0; i < 30; i++)
        {
            System.Threading.Tasks.Task<bool>? again = null;
            Use(player =>
            {
                player.Unlink(SignInServices.Apple, "1", proof);
                // Started while the removal is still running on the same account, but awaited
                // after it has ended. The order in which the server finishes the two is what is
                // tested.
                again = Use(next => next.Link(SignInServices.Apple, "1", proof, default));
            }).GetAwaiter().GetResult();
            again!.GetAwaiter().GetResult();
            // Fails if the end of the removal also drops the link that was made after it.
            Use(player => Assert.Equal(id, player.FindLinked(SignInServices.Apple, "1", proof).userId)).GetAwaiter().GetResult();
        }

        System.Threading.Tasks.Task<bool> Use(Action<LocalServer.Accounts.Player> change) => Server.Use(id, player =>
        {
            change(player);
            return true;
        }).AsTask();
    }

    [Fact]
    public void ProfileUpdatesStartNoSecondSignIn()
    {
        SignIn();
        var asked = 0;
        var prove = _services.Proving;
        // Counts the questions and hands them on, so that the sign-in itself works as usual.
        _services.Proving = (provider, account, answer) =>
        {
            asked++;
            prove(provider, account, answer);
        };
        LogIn(Facebook, LinkState.Empty);
        Facebook.LinkUser();
        // The notices arrive while the link is still being made, when a careless restart would ask
        // for another proof.
        for (var i = 0; i < 3; i++)
            App.NotifyServerSyncDone();
        Until(Facebook, LinkState.Linked);
        // One proof for the login and one for LinkUser. A third would come from a notice.
        Assert.Equal(2, asked);
    }

    /// <summary>An id alone isn't enough: linking needs a signed proof, which is valid for one sign-in and for some minutes.</summary>
    [Fact]
    public void AForgedProofOpensNothing()
    {
        SignIn();
        var proof = Server.Proofs.Sign(new(SignInServices.Apple, "1", "a@example.org"));
        Change(player => player.Link(SignInServices.Apple, "1", proof, default));
        SignIn();
        Assert.NotNull(Result(Client.GetUserWithAppleId("1", proof)));
        // In turn: nothing, no separator, a separator alone, a shortened signature, a missing
        // signature, and a proof from another SignInProofs, which shares the clock but not the
        // signer.
        foreach (var wrong in (string[])["", "x", ".", proof[..^6], $"{proof.Split('.')[0]}.", new SignInProofs(
            Time).Sign(new(SignInServices.Apple, "1", ""))])
            Assert.Null(Result(Client.GetUserWithAppleId("1", wrong)));
        // The proof is still valid here, but belongs to id "1" at Apple, so neither another id nor
        // another service may use it.
        Assert.Null(Result(Client.GetUserWithAppleId("2", proof)));
        Assert.Null(Result(Client.GetUserWithFacebookId("1", proof)));
        // Comes last, because the clock stays ahead and the proof is refused from here on.
        Time.Offset += TimeSpan.FromMinutes(11);
        Assert.Null(Result(Client.GetUserWithAppleId("1", proof)));
    }

    [Fact]
    public void AppleRemembersWhoAllowedItUntilHeTakesItBack()
    {
        SignIn();
        var apple = AppleLinkAccount.AccountInstance!;
        LogIn(apple, LinkState.Empty);
        apple.LinkUser();
        Until(apple, LinkState.Linked);
        Assert.True(Kept().appleSync);
        // The withdrawal happens at the service, without a call to the link, and has to show in
        // its state at once.
        _services.SignOutOutside(SignInServices.Apple);
        Assert.Equal(LinkState.LoginNeeded, apple.State);
        App.NotifyServerSyncDone();
        Frames(100, 0.05);
        Assert.Equal(LinkState.LoginNeeded, apple.State);
        // The server has kept the link all along, so a new login finds it without LinkUser.
        LogIn(apple, LinkState.Linked);
    }

    [Fact]
    public void FriendsAreAskedForByTheirNumbers()
    {
        var (platform, asked) = (new FacebookPlatform(), new List<string>());
        _services.Answering = (_, question) =>
        {
            asked.Add(question);
            return question == "me/friends" ? """{"data":[{"id":"5","name":"Ann"},{"id":"6","name":"Bo"}]}""" : """{"data":[]}""";
        };
        // The callbacks write notes, whose order is compared below.
        platform.LoadFriends(isThere => Note($"{isThere} {string.Join(',', platform.Friends.Select(static friend => friend.UserName))}"));
        platform.LoadUsers(["12", "1)+OR+(1", "34"], users => Note($"{users!.Count}"));
        _services.Answering = static (_, _) => """{"error":{}}""";
        // A failed answer is reported as False and leaves the friends from the first one in place,
        // hence the 2.
        platform.LoadFriends(isThere => Note($"{isThere} {platform.Friends.Count}"));
        Assert.Equal(["True Ann,Bo", "0", "False 2"], Taken());
        // Question 0 asked for the friends, question 1 for the users. Of the three ids, the one
        // that isn't a number is left out.
        Assert.EndsWith("IN+(12,34)", asked[1], StringComparison.Ordinal);
    }

    private void Be(string name)
    {
        // Ids are made of lengths: "mara" has 4 letters and gets ids beginning with 400,
        // "somebody" ones with 800. Two names of equal length would share their ids, so a further
        // name needs another length.
        foreach (var provider in (string[])[SignInServices.Google, SignInServices.Facebook, SignInServices.Apple])
            _services.Accounts[provider] = new($"{name.Length}00{provider.Length}", name, $"{name}@example.org");
    }

    private void LogIn(ILinkAccount account, LinkState state)
    {
        account.ShowNativeLogin();
        Until(account, state);
    }

    /// <summary>
    /// Looks at the current state, so it returns at once if the state is already reached. A test
    /// that waits for the same state twice needs something else in between.
    /// </summary>
    private void Until(ILinkAccount account, LinkState state) => FramesUntil(() => account.State == state);

    /// <summary>Resets the sign-ins as on another machine, or as after a restart when the preferences are kept.</summary>
    private void Forget(bool keepsPreferences = false)
    {
        FacebookLinkAccount.Reset();
        if (keepsPreferences)
            return;
        _services.SignedIn.Clear();
        // Clears the remembered sign-in of Facebook alone, so a test that moves another service to
        // a new machine has to extend this list.
        foreach (var key in (string[])["LastSocialAuthResultFacebookPlatform", "ValidUserFacebookPlatform"])
            Host.Get<Engine.Storage.Preferences>().Delete(key);
    }

    /// <summary>
    /// Reports a connection that is up and not kicked whatever happens, and leaves the resync to
    /// the given action.
    /// </summary>
    private sealed class Keeper(Action resync) : IConnectionKeeper
    {
        public bool IsConnected => true;

        public bool IsKicked => false;

        public void Resync() => resync();
    }
}
