namespace Duskroll.Engine.Platform;

/// <summary>Signs in with the accounts that it was given, by provider. Whoever has it says what the player answers.</summary>
public sealed class ScriptedSignIn : ISignIn
{
    public event Action<string>? Revoked;

    /// <summary>Who the player is at each provider.</summary>
    public Dictionary<string, ISignIn.Account> Accounts { get; } = [];

    /// <summary>As whom he is signed in now.</summary>
    public Dictionary<string, ISignIn.Account> SignedIn { get; } = [];

    /// <summary>Asks the player whether the game may know of this account. The answer is as much of it as he lets it know, or
    /// none.</summary>
    public Action<string, ISignIn.Account, Action<ISignIn.Account?>> Asking { get; set; } = static (_, account, answer) => answer(account);

    /// <summary>Proves a sign-in to the game's servers.</summary>
    public Action<string, ISignIn.Account, Action<string>> Proving { get; set; } =
        static (provider, account, answer) => answer($"{provider}:{account.Id}");

    /// <summary>Told when somebody is signed in or out.</summary>
    public Action<string>? Changed { get; set; }

    /// <summary>What the providers say about their users.</summary>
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

    /// <summary>The player does it, somewhere else.</summary>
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
