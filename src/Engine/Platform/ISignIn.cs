namespace Duskroll.Engine.Platform;

/// <summary>Sign-in with accounts of other providers, one account per provider. Callbacks come on the host's thread and may take as long as
/// the player does.</summary>
public interface ISignIn
{
    /// <summary>Raised with the provider when the player signed out there or revoked the game's access.</summary>
    event Action<string>? Revoked;

    bool IsAvailable(string provider);

    /// <summary>The signed-in account, or null.</summary>
    Account? Find(string provider);

    /// <summary>Signs in silently, which works after an earlier sign-in, or with the provider's dialog.</summary>
    void SignIn(string provider, bool isSilent, Action<Answer> ended);

    void SignOut(string provider);

    /// <summary>Gets a new token with which the game's servers verify the sign-in; empty when there is none.</summary>
    void RequestToken(string provider, Action<string> ended);

    /// <summary>Sends a query in the provider's own format. Returns its raw answer, or null.</summary>
    void Ask(string provider, string question, Action<string?> ended);

    /// <summary><c>Email</c> is empty when the player doesn't share it.</summary>
    sealed record Account(string Id, string Name, string Email = "");

    /// <summary><c>Fault</c> tells why there is no account.</summary>
    sealed record Answer(Account? Account, string Fault = "");
}
