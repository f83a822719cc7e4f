/*
 * Ties the inherited link procedure to Facebook. HasNativeLogin permits the interactive sign-in,
 * and also makes the base class skip the silent one after a stored failure or sign-out; the three
 * overrides hand user id and token to the account server.
 */
using Duskroll.Players.Records;
using Duskroll.Server;

namespace Duskroll.Social.Linking;

public sealed class FacebookLinkAccount : LinkAccountBase<FacebookLinkAccount>
{
    private readonly FacebookPlatform _platform = new();

    public override SocialPlatform Platform => _platform;

    protected override bool HasNativeLogin => true;

    protected override Task<AccountLinkData?> GetAccount(string socialId, string acessToken) =>
        App.GetUserWithFacebookId(socialId, acessToken);

    protected override Task<UrResponseCode> LinkAccount(string socialId, string acessToken) =>
        App.LinkFacebookAccount(socialId, acessToken);

    protected override Task<UrResponseCode> RemoveAccount(string socialId, string acessToken) =>
        App.RemoveFacebookAccount(socialId, acessToken);
}
