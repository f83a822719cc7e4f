namespace Duskroll.Engine.Platform;

/// Signing in with accounts that the player has elsewhere. Each provider knows one at a time. All answers come on the run's
/// thread, and may take as long as the player does.
public interface ISignIn
{
    /// He was signed out there, or has taken back what he allowed. Tells the provider.
    event Action<string>? Revoked;

    bool IsAvailable(string provider);

    /// Who is signed in there, or none.
    Account? Find(string provider);

    /// Signs in unseen, which works where he did so before, or asks him.
    void SignIn(string provider, bool isSilent, Action<Answer> ended);

    void SignOut(string provider);

    /// A fresh proof of the sign-in for the game's servers, or an empty text.
    void RequestToken(string provider, Action<string> ended);

    /// Asks the provider about its users, in its own words. The answer is what it says, or none.
    void Ask(string provider, string question, Action<string?> ended);

    /// Some players keep their address to themselves: it is empty then.
    sealed record Account(string Id, string Name, string Email = "");

    /// Without an account it tells why there is none.
    sealed record Answer(Account? Account, string Fault = "");
}
