namespace Duskroll.Engine.Platform;

/// <summary>Signs in with predefined accounts, by provider.</summary>
public sealed class ScriptedSignIn : ISignIn
{
    public event Action<string>? Revoked;

    /// <summary>The player's account at each provider.</summary>
    public Dictionary<string, ISignIn.Account> Accounts { get; } = [];

    /// <summary>The accounts that are signed in now.</summary>
    public Dictionary<string, ISignIn.Account> SignedIn { get; } = [];

    /// <summary>Asks the player which data to share. Called back with the shared part of the account, or null when the player
    /// declines.</summary>
    public Action<string, ISignIn.Account, Action<ISignIn.Account?>> Asking { get; set; } = static (_, account, answer) => answer(account);

    /// <summary>Creates the token that proves the sign-in to the game's servers.</summary>
    public Action<string, ISignIn.Account, Action<string>> Proving { get; set; } =
        static (provider, account, answer) => answer($"{provider}:{account.Id}");

    /// <summary>Called with the provider after each sign-in or sign-out.</summary>
    public Action<string>? Changed { get; set; }

    /// <summary>Answers to <see cref="Ask"/>.</summary>
    [ForTests]
    public Func<string, string, string?> Answering { get; set; } = static (_, _) => null;

    public bool IsAvailable(string provider) => Accounts.ContainsKey(provider);

    public ISignIn.Account? Find(string provider) => SignedIn.GetValueOrDefault(provider);

    public void SignIn(string provider, bool isSilent, Action<ISignIn.Answer> ended)
    {
        if (Accounts.GetValueOrDefault(provider) is not { } account)
            ended(new(null, "There is no such provider"));
        else if (isSilent)
            ended(Find(provider) is { } known ? new(known) : new(null, "Nobody is signed in"));
        else
            Asking(provider, account, allowed => End(provider, allowed, ended));
    }

    public void SignOut(string provider)
    {
        SignedIn.Remove(provider);
        Changed?.Invoke(provider);
    }

    /// <summary>Signs out as if the player had done it at the provider.</summary>
    [ForTests]
    public void SignOutOutside(string provider)
    {
        SignOut(provider);
        Revoked?.Invoke(provider);
    }

    public void RequestToken(string provider, Action<string> ended)
    {
        if (Find(provider) is { } account)
            Proving(provider, account, ended);
        else
            ended("");
    }

    public void Ask(string provider, string question, Action<string?> ended) => ended(Answering(provider, question));

    private void End(string provider, ISignIn.Account? allowed, Action<ISignIn.Answer> ended)
    {
        if (allowed != null)
            SignedIn[provider] = allowed;
        Changed?.Invoke(provider);
        ended(allowed == null ? new(null, "Cancelled") : new(allowed));
    }
}
