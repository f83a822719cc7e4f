using Duskroll.Players;
using static Duskroll.Social.Linking.LinkAccountBase;

namespace Duskroll.Social.Linking;

/// <summary>The link to one sign-in service, as windows show it.</summary>
public interface ILinkAccount
{
    event Action<LinkState>? OnStateChangeEvent;

    event Action<LinkFail>? OnLinkFailEvent;

    SocialPlatform? Platform { get; }

    LinkState State { get; }

    /// <summary>The account that belongs to the sign-in, or null.</summary>
    Profile? LinkedUser { get; }

    void ShowNativeLogin();

    void LinkUser();

    void LoadLinkedUser();

    void Logout();

    /// <summary>Removes the link; returns null while another operation is running.</summary>
    Task? Remove();
}
