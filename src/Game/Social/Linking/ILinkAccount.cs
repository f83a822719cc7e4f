using Duskroll.Players;
using static Duskroll.Social.Linking.LinkAccountBase;

namespace Duskroll.Social.Linking;

/// <summary>One service's link as windows show it.</summary>
public interface ILinkAccount
{
    event Action<LinkState>? OnStateChangeEvent;

    event Action<LinkFail>? OnLinkFailEvent;

    SocialPlatform? Platform { get; }

    LinkState State { get; }

    /// <summary>Whose account the sign-in leads to.</summary>
    Profile? LinkedUser { get; }

    void ShowNativeLogin();

    void LinkUser();

    void LoadLinkedUser();

    void Logout();

    /// <summary>Answers what to wait for.</summary>
    Task? Remove();
}
