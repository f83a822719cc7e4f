using Duskroll.Players;
using Duskroll.Ui;

namespace Duskroll.Social.Linking.Windows;

/// <summary>Links the player's account with sign-in services, and chooses between two accounts when a service has another one.</summary>
public sealed partial class LinkAccountFoundWindow : ProfileWindow
{
    /// <summary>Seconds in which further presses on "Sign out" aren't meant for the next service, whose name it shows then.</summary>
    private const double SignOutPause = 2;

    private LinkAccountUIBlock[] _blocks = [];
    private LinkAccountUIBlock? _chosen;

    /// <summary>Its own screen, which replaces the current one.</summary>
    public override UIScreen Screen => field ??= new SceneObject("Account").Add(new UIScreen { Windows = { this } });

    /// <summary>True when this machine supports at least one sign-in service.</summary>
    public static bool IsOffered => new SocialPlatform?[]
    {
        GooglePlayLinkAccount.AccountInstance?.Platform, FacebookLinkAccount.AccountInstance?.Platform,
        AppleLinkAccount.AccountInstance?.Platform,
    }
        .Any(static platform => platform is { IsSupported: true });

    /// <summary>Caption of the buttons that open this window.</summary>
    public static string Invitation => App.UserProfile is { AccountSynced: true } ? Texts.AccountIsSafe : Texts.KeepAccountSafe;

    /// <summary>The service whose account is shown: the chosen one, otherwise the first that has another account.</summary>
    private LinkAccountUIBlock? Found => _chosen is { HasFound: true } ? _chosen : Array.Find(_blocks, static block => block.HasFound);

    public static void Open()
    {
        if (App.ScreenManager is { } menus)
            menus.ShowScreen(menus.Take<LinkAccountFoundWindow>().Screen);
    }

    /// <summary>The second account is only shown when a service has one.</summary>
    protected override void Refresh(LocalProfile profile)
    {
        var found = Found;
        var linked = Array.Find(_blocks, static block => block.IsLinked);
        foreach (var block in _blocks)
            block.IsShown = block == found;
        var isSafe = profile.AccountSynced || linked != null;
        (_question.Active, _server.Active, _local.Action.Active) = (found != null, found != null, found != null);
        (_local.Position, _local.Height) = (new(found == null ? 929 : 600, -212), found == null ? 690 : 828);
        _local.Place = found == null ? Texts.YourAccount : Texts.OnThisMachine;
        _local.Fate = linked != null ? Texts.LinkedWith.GetLocalized(linked.Title) : isSafe ? Texts.Safe
            : found == null ? Texts.NotLinked
            : Texts.NotLinkedLost;
        _local.Setup(profile);
        if (found?.Link!.LinkedUser is { } other)
        {
            _server.Place = Texts.With.GetLocalized(found.Title);
            _server.Fate = Texts.LinkedWith.GetLocalized(found.Title);
            _server.Setup(other);
        }
        var signedIn = found ?? Array.Find(_blocks, static block => block.Link?.Platform is { Authenticated: true });
        _signOut.Active = signedIn != null;
        _signOut.Text = Texts.SignOutOf.GetLocalized(signedIn?.Title ?? "");
        _signOut.Clicked = () =>
        {
            signedIn?.Link!.Logout();
            _signOut.IgnorePresses(SignOutPause);
        };
    }

    private void Choose(LinkAccountUIBlock block)
    {
        _chosen = block;
        Refresh();
    }

    /// <summary>Asks for confirmation and switches to the other account. The question is red when the current one would be lost.</summary>
    private void LoadLinkedUser()
    {
        if (Found is not { Link: { LinkedUser: { } other } link } || App.UserProfile is not { } own)
            return;
        var (title, isSafe) =
            (Texts.PlayTitle.GetLocalized(other.Nickname), own.AccountSynced || Array.Exists(_blocks, static block => block.IsLinked));
        if (isSafe)
            PopUp.Build().WithConfirmation(
                title,
                Texts.PlayQuestion.GetLocalized(other.Nickname, own.Nickname),
                new PopUpButtonData(PopUpButtonData.StyleType.OK, AcceptLoadLinkedUser, new PopUpStaticLabel(Texts.Play)),
                null).Show();
        else
            PopUp.Build().WithChoice(
                title, Texts.LoseQuestion.GetLocalized(other.Nickname, own.Nickname), Texts.Stay, Texts.LoseIt,
                AcceptLoadLinkedUser).Show();

        void AcceptLoadLinkedUser()
        {
            _server.DriveOut();
            After(LinkAccountProfile.DriveTime, link.LoadLinkedUser);
        }
    }
}
