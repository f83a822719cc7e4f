namespace Duskroll.Engine.Platform;

/// Signing in with an account that the player has elsewhere.
public interface ISignIn
{
    bool IsAvailable(string provider);

    /// Answers the account, or none when it failed or the player went back.
    void SignIn(string provider, Action<Account?> ended);

    void SignOut(string provider);

    /// The token proves the sign-in to the game's servers.
    sealed record Account(string Id, string Name, string Token);
}
