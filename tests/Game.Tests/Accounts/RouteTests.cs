using Duskroll.LocalServer.Accounts;
using Duskroll.Server.Routes;

namespace Duskroll.Tests.Accounts;

public sealed class RouteTests
{
    /// What the game can ask and nobody answers yet. Whoever serves a route takes it off this list.
    private static readonly string[] _missing =
    [
        UserHandler.LinkFacebookAccount,
        UserHandler.LinkAppleAccount,
        UserHandler.LinkGamecenterAccount,
        UserHandler.LinkGoogleplayAccount,
        UserHandler.RemoveFacebookAccount,
        UserHandler.RemoveAppleAccount,
        UserHandler.RemoveGameCenterAccount,
        UserHandler.RemoveGooglePlayAccount,
        UserHandler.GetUserWithFacebookId,
        UserHandler.GetUserWithAppleId,
        UserHandler.GetUserWithGamecenterId,
        UserHandler.GetUserWithGoogleplayId,
    ];

    [Fact]
    public void EveryRouteIsServedOrKnownToBeMissing()
    {
        var asked = typeof(UserHandler).Assembly.GetTypes().Where(type => type.Namespace == typeof(UserHandler).Namespace)
            .SelectMany(type => type.GetFields()).Select(field => (string)field.GetRawConstantValue()!).ToList();
        Assert.Empty(RouteTable.Names.Except(asked));
        Assert.Equal(_missing.Order(), asked.Except(RouteTable.Names).Order());
    }
}
