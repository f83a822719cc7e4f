using Duskroll.Core;
using Duskroll.Core.Ids;
using Duskroll.Engine.Platform;
using Duskroll.Engine.Storage;
using Duskroll.LocalServer.Accounts;
using Duskroll.Server;

namespace Duskroll.LocalServer;

/// <summary>Test versions of external sign-in services, at which the player can be anybody. Like real ones they ask for his permission,
/// remember it, and sign a proof for the account server.</summary>
public static class TrialSignIn
{
    private const string Key = "trial-sign-in.";

    /// <summary>Stored when the player has allowed it without his e-mail address.</summary>
    private const string Nameless = "-";

    private static readonly (string Provider, string Title)[] _services =
    [
        (SignInServices.Google, "Google"), (SignInServices.Facebook, "Facebook"), (SignInServices.Apple, "Apple"),
    ];

    /// <summary>Installs the services. <paramref name="ask"/> asks the player whether a service, by its title, may share his data;
    /// <paramref name="sign"/> creates each proof, and answers on the game's thread.</summary>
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
            // The same name gives the same user on every machine.
            var account = new ISignIn.Account(
                $"{(uint)UniqueId.GenerateName(UniqueId.NamespaceOID, $"{provider} {name}").A}",
                name,
                $"{name}@example.org");
            services.Accounts[provider] = account;
            if (kept.GetText(Key + provider) is { Length: > 0 } allowed)
                services.SignedIn[provider] = allowed == Nameless ? account with { Email = "" } : account;
        }
        services.Changed = provider =>
            kept.Set(Key + provider, services.Find(provider) is not { } known ? "" : known.Email == "" ? Nameless : known.Email);
        game.Get<PlatformServices>().SignIn = services;
    }
}
