namespace Duskroll.Engine.Platform;

/// Signs in with the accounts that it was given, by provider.
public sealed class ScriptedSignIn : ISignIn
{
    public Dictionary<string, ISignIn.Account> Accounts { get; } = [];

    public HashSet<string> SignedIn { get; } = [];

    public bool IsAvailable(string provider) => Accounts.ContainsKey(provider);

    public void SignIn(string provider, Action<ISignIn.Account?> ended)
    {
        var account = Accounts.GetValueOrDefault(provider);
        if (account != null)
            SignedIn.Add(provider);
        ended(account);
    }

    public void SignOut(string provider) => SignedIn.Remove(provider);
}
