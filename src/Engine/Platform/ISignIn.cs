namespace Duskroll.Engine.Platform;

/// <summary>Signing in with accounts that the player has elsewhere. Each provider knows one at a time. All answers come on the run's
/// thread, and may take as long as the player does.</summary>
public interface ISignIn
{
    /// <summary>He was signed out there, or has taken back what he allowed. Tells the provider.</summary>
    event Action<string>? Revoked;

    bool IsAvailable(string provider);

    /// <summary>Who is signed in there, or none.</summary>
    Account? Find(string provider);

    /// <summary>Signs in unseen, which works where he did so before, or asks him.</summary>
    void SignIn(string provider, bool isSilent, Action<Answer> ended);

    void SignOut(string provider);

    /// <summary>A fresh proof of the sign-in for the game's servers, or an empty text.</summary>
    void RequestToken(string provider, Action<string> ended);

    /// <summary>Asks the provider about its users, in its own words. The answer is what it says, or none.</summary>
    void Ask(string provider, string question, Action<string?> ended);

    /// <summary>Some players keep their address to themselves: it is empty then.</summary>
    sealed record Account(string Id, string Name, string Email = "");

    /// <summary>Without an account it tells why there is none.</summary>
    sealed record Answer(Account? Account, string Fault = "");
}
