/*
 * Links the account to sign-ins at external services, at most one for each service. Link, Unlink
 * and FindLinked first have the proof checked. Changes go into Account.SignIns, and ShowLinks
 * copies them to the flags of the profile. Each changed pair is also noted, so that
 * FinishSignInChanges can report it to server.SignIns after the attempt to save.
 */
using Duskroll.Players.Records;
using Duskroll.Server;

namespace Duskroll.LocalServer.Accounts;

public sealed partial class Account
{
    /// <summary>User id at each external service that leads to this account.</summary>
    public Dictionary<string, string> SignIns { get; set; } = [];
}

// External sign-ins that lead to the player's account.
public sealed partial class Player
{
    private List<(string Service, string Id)>? _changedSignIns;

    public void Link(string service, string? id, string? proof, UrResponseCode taken)
    {
        CheckProof(service, id, proof);
        var known = Account.SignIns.GetValueOrDefault(service);
        // Sent again: the first response may have been lost.
        if (known == id)
            return;
        // Another id doesn't replace the present one, which must be unlinked first.
        if (known != null)
            throw Refuse("The account has another sign-in of this kind", UrResponseCode.DUROZ_ACCOUNT_ALREADY_SYNCED);
        (_changedSignIns ??= []).Add((service, id!));
        // The pair is already noted, so FinishSignInChanges reports it even when the link is
        // refused here.
        if (!server.SignIns.TryLink(service, id!, User.id))
            throw Refuse("This sign-in leads to another account", taken);
        Account.SignIns[service] = id!;
        ShowLinks();
    }

    public void Unlink(string service, string? id, string? proof)
    {
        CheckProof(service, id, proof);
        // A service without an entry gives null, which never equals an id that passed CheckProof.
        if (Account.SignIns.GetValueOrDefault(service) != id)
            throw Refuse("This sign-in doesn't lead to his account", UrResponseCode.UR_NO_ACCOUNT_ASSOCIATED);
        (_changedSignIns ??= []).Add((service, id!));
        // Only the account forgets the sign-in here; server.SignIns hears of it through
        // FinishSignInChanges.
        Account.SignIns.Remove(service);
        ShowLinks();
    }

    /// <summary>Called when the account has been saved, or couldn't be.</summary>
    internal void FinishSignInChanges() =>
        _changedSignIns?.ForEach(changed => server.SignIns.FinishChange(changed.Service, changed.Id, User.id));

    /// <summary>The account that an external sign-in leads to. Anybody may ask who has the proof.</summary>
    public AccountLinkData FindLinked(string service, string? id, string? proof)
    {
        CheckProof(service, id, proof);
        return server.SignIns.Find(service, id!) is { } owner
            ? new() { userId = owner.id, publicId = owner.publicId }
            : throw Refuse("This sign-in leads to no account", UrResponseCode.UR_NO_ACCOUNT_ASSOCIATED);
    }

    private void CheckProof(string service, string? id, string? proof)
    {
        // Callers rely on this for their id!: whoever gets past it has an id that is neither null
        // nor empty.
        if (string.IsNullOrEmpty(id) || string.IsNullOrEmpty(proof))
            throw Refuse("The request lacks something", UrResponseCode.MISSING_FIELDS);
        if (!server.Proofs.IsOf(service, id, proof))
            throw Refuse("This proves no sign-in", UrResponseCode.UR_INVALID_TOKEN);
    }

    /// <summary>
    /// Sets all four flags from the dictionary, so it has to run after each change to it.
    /// </summary>
    private void ShowLinks() => (User.facebookSync, User.appleSync, User.gamecenterSync, User.googleplaySync) = (
        Account.SignIns.ContainsKey(SignInServices.Facebook), Account.SignIns.ContainsKey(SignInServices.Apple),
        Account.SignIns.ContainsKey(SignInServices.GameCenter), Account.SignIns.ContainsKey(SignInServices.Google));

    private static Refusal Refuse(string text, UrResponseCode code) => new(text, (int)code);
}
