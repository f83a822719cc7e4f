/*
 * Supplies the Apple part of the account link: the inherited procedure signs in through the
 * platform object, obtains a token and passes it with the user id to the three overrides, which
 * forward both to the account server.
 */
using Duskroll.Players.Records;
using Duskroll.Server;

namespace Duskroll.Social.Linking;

public sealed class AppleLinkAccount : LinkAccountBase<AppleLinkAccount>
{
    private readonly ApplePlatform _platform = new();

    public override SocialPlatform Platform => _platform;

    protected override bool HasNativeLogin => true;

    protected override Task<AccountLinkData?> GetAccount(string socialId, string acessToken) =>
        App.GetUserWithAppleId(socialId, acessToken);

    protected override Task<UrResponseCode> LinkAccount(string socialId, string acessToken) => App.LinkAppleAccount(socialId, acessToken);

    protected override Task<UrResponseCode> RemoveAccount(string socialId, string acessToken) =>
        App.RemoveAppleAccount(socialId, acessToken);
}
