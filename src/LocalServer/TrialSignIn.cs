using Duskroll.Core;
using Duskroll.Core.Ids;
using Duskroll.Engine.Platform;
using Duskroll.Engine.Storage;
using Duskroll.LocalServer.Accounts;
using Duskroll.Server;

namespace Duskroll.LocalServer;

/// <summary>Services outside at which the player is who he says, for trying sign-ins out. Like real ones they ask him whether the game may
/// know, remember what he said, and prove it to the account server.</summary>
public static class TrialSignIn
{
    private const string Key = "trial-sign-in.";

    /// <summary>What was allowed without the address.</summary>
    private const string Nameless = "-";

    private static readonly (string Provider, string Title)[] _services =
    [
        (SignInServices.Google, "Google"), (SignInServices.Facebook, "Facebook"), (SignInServices.Apple, "Apple"),
    ];

    /// <summary>Has the run sign in as somebody. The player is asked whether the service, by its title, may tell of him. Whoever signs for
    /// him is asked for each proof, and answers on the game's thread.</summary>
    public static void Open(
        Host game, string name,
        Action<string, ISignIn.Account, Action<ISignIn.Account?>> ask,
        Action<SignInProofs.User, Action<string>> sign)
    {
        using var _ = game.Enter();
        var kept = game.Get<Preferences>();
        var services = new ScriptedSignIn
        {
            Asking = (provider, account, answer) => ask(_services.First(service => service.Provider == provider).Title, account, answer),
            Proving = (provider, account, answer) => sign(new(provider, account.Id, account.Email), answer),
        };
        foreach (var (provider, _) in _services)
        {
            // The same name is the same person on every machine.
            var account = new ISignIn.Account(
                $"{(uint)UniqueId.GenerateName(UniqueId.NamespaceOID, $"{provider} {name}").A}",
                name,
                $"{name}@example.org");
            services.Accounts[provider] = account;
            if (kept.GetText(Key + provider) is { Length: > 0 } allowed)
                services.SignedIn[provider] = allowed == Nameless ? account with { Email = "" } : account;
        }
        services.Changed = provider =>
        {
            kept.Set(Key + provider, services.Find(provider) is not { } known ? "" : known.Email == "" ? Nameless : known.Email);
            kept.Save();
        };
        game.Get<PlatformServices>().SignIn = services;
    }
}
