using Duskroll.Players;
using static Duskroll.Social.Linking.LinkAccountBase;

namespace Duskroll.Social.Linking;

/// One service's link as windows show it.
public interface ILinkAccount
{
    event Action<LinkState>? OnStateChangeEvent;

    event Action<LinkFail>? OnLinkFailEvent;

    SocialPlatform? Platform { get; }

    LinkState State { get; }

    /// Whose account the sign-in leads to.
    Profile? LinkedUser { get; }

    void ShowNativeLogin();

    void LinkUser();

    void LoadLinkedUser();

    void Logout();

    /// Answers what to wait for.
    object? Remove();
}
