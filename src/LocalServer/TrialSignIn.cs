using Duskroll.Core;
using Duskroll.Core.Ids;
using Duskroll.Engine.Platform;
using Duskroll.Engine.Storage;
using Duskroll.LocalServer.Accounts;
using Duskroll.Server;
using Duskroll.Ui;

namespace Duskroll.LocalServer;

/// Services outside at which the player is who he says, for trying sign-ins out. Like real ones they ask him whether the game may
/// know, remember what he said, and prove it to the account server.
public static class TrialSignIn
{
    private const string Key = "trial-sign-in.";

    /// What was allowed without the address.
    private const string Nameless = "-";

    private static readonly (string Provider, string Title)[] _services = [(SignInServices.Google, "Google"), (SignInServices.Facebook, "Facebook"), (SignInServices.Apple, "Apple")];

    /// Has the run sign in as somebody. Whoever signs for him is asked for each proof, and answers on the game's thread.
    public static void Open(Host game, string name, Action<SignInProofs.User, Action<string>> sign)
    {
        using var _ = game.Enter();
        var kept = game.Get<Preferences>();
        var services = new ScriptedSignIn
        {
            Asking = Ask,
            Proving = (provider, account, answer) => sign(new(provider, account.Id, account.Email), answer),
        };
        foreach (var (provider, _) in _services)
        {
            // The same name is the same person on every machine.
            var account = new ISignIn.Account($"{(uint)UniqueId.GenerateName(UniqueId.NamespaceOID, $"{provider} {name}").A}", name, $"{name}@example.org");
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

    private static void Ask(string provider, ISignIn.Account account, Action<ISignIn.Account?> answer)
    {
        var title = _services.First(service => service.Provider == provider).Title;
        PopUpButtonData Button(string text, ISignIn.Account? allowed) => new(PopUpButtonData.StyleType.OK, () => answer(allowed), new PopUpStaticLabel(text));
        PopUp.Build()
            .WithTitle(new PopUpStaticLabel($"{title} (a trial)"))
            .WithContent(new PopUpStaticLabel($"Duskroll wants to know who you are. You are signed in as {account.Name}, {account.Email}."))
            .WithCloseButton(new PopUpButtonData(PopUpButtonData.StyleType.CANCEL, () => answer(null)))
            .WithAllowBackgroundClick(false)
            .WithButtons(Button("No", null), Button("No e-mail", account with { Email = "" }), Button("Yes", account))
            .Show();
    }
}
