using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server;
using Duskroll.Social.Linking;

namespace Duskroll.Social.Unused;

/// <summary>No machine that this game runs on has the service, so nobody is ever signed in there.</summary>
public sealed class GameCenterLinkAccount : LinkAccountBase<GameCenterLinkAccount>
{
    public override SocialPlatform? Platform => null;

    protected override bool HasNativeLogin => false;

    protected override bool AutoLink => true;

    /// <summary>Only his own account is known again without asking.</summary>
    protected override LinkAccountBase.ValidSocialUser? GetCachedValidatedAccount(string socialId) =>
        base.GetCachedValidatedAccount(socialId) is { } known && known.publicId == App.UserProfile?.PublicId ? known : null;

    protected override Task<AccountLinkData?> GetAccount(string socialId, string acessToken) =>
        App.GetUserWithGameCenterId(socialId, acessToken);

    protected override Task<UrResponseCode> LinkAccount(string socialId, string acessToken) =>
        App.LinkGameCenterAccount(socialId, acessToken);

    protected override Task<UrResponseCode> RemoveAccount(string socialId, string acessToken) =>
        App.RemoveGameCenterAccount(socialId, acessToken);
}
