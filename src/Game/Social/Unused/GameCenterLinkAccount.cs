using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server;
using Duskroll.Social.Linking;

namespace Duskroll.Social.Unused;

/// <summary>The service doesn't exist on the game's platforms, so nobody is ever signed in.</summary>
public sealed class GameCenterLinkAccount : LinkAccountBase<GameCenterLinkAccount>
{
    public override SocialPlatform? Platform => null;

    protected override bool HasNativeLogin => false;

    protected override bool AutoLink => true;

    /// <summary>Only the player's own account is taken from the cache.</summary>
    protected override LinkAccountBase.ValidSocialUser? GetCachedValidatedAccount(string socialId) =>
        base.GetCachedValidatedAccount(socialId) is { } known && known.publicId == App.UserProfile?.PublicId ? known : null;

    protected override Task<AccountLinkData?> GetAccount(string socialId, string acessToken) =>
        App.GetUserWithGameCenterId(socialId, acessToken);

    protected override Task<UrResponseCode> LinkAccount(string socialId, string acessToken) =>
        App.LinkGameCenterAccount(socialId, acessToken);

    protected override Task<UrResponseCode> RemoveAccount(string socialId, string acessToken) =>
        App.RemoveGameCenterAccount(socialId, acessToken);
}
