/*
 * Runs the client's account and reward calls against a scripted server, checking both the request
 * text that leaves and what becomes of the answer. A test signs in or merely connects, sets the
 * answer for a route, starts the call, and lets Result bring the task to its end. Sent then gives
 * the request as route name and body. Answers have to be set before the call that needs them.
 */
using Duskroll.Engine.Tests.Web;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server;
using Duskroll.Server.Routes;
using Duskroll.Services.Ads;
using Duskroll.Tests.Players;

namespace Duskroll.Tests.Server;

public sealed class AccountRouteTests : ServerTest
{
    private const string Profile = """
        {"user":{"name":"Ann","decals":[{"decalId":"00000000-0000-0000-0000-000000000001","expiresAt":"2026-02-01T00:00:00Z"}]},
        "clanWar":null,"isWarBattleDay":true}
        """;

    [Theory]
    [InlineData("1.2.3.4\n", "1.2.3.4")]
    [InlineData("<html>Welcome to our hotel", "")]
    [InlineData(null, "")]
    public void TheProfileIsFetchedWithTheAddressOfTheDevice(string? echo, string address)
    {
        // With a null echo the header promises 50 bytes but the body is far shorter, so the client
        // goes on waiting for the rest and only its timeout ends the request. The other rows give
        // the true length.
        using var service = new ScriptedServer($"HTTP/1.1 200 OK\r\nContent-Length: {echo?.Length ?? 50}\r\n\r\n{echo ?? "…wait"}");
        Client.AddressEchoUrl = service.Address;
        SignIn();
        Answer(UserHandler.GetUser, Profile);
        var fetch = Client.GetUserProfile(App.UserProfile!.Id);
        // The address service has a timeout of three seconds.
        if (echo == null)
            Frames(4, seconds: 1);
        var user = Result(fetch)!;
        // Two dollar signs make single braces literal JSON, so only the doubled ones around
        // address are filled in. A web page or a timeout leaves ipAddress empty, yet the profile
        // is still requested.
        Assert.Equal($$"""getUser {"userId":"me","ipAddress":"{{address}}","tz":0}""", Sent());
        Assert.Equal("Ann", user.name);
        Assert.True(user.clanWarDate!.isWarBattleDay);
        var decal = user.decals![0];
        // The answer has neither expiresAtNoVip nor boughtTime. The client fills them in, the
        // first from expiresAt and the second from the present time.
        Assert.Equal(decal.expiresAt, decal.expiresAtNoVip);
        Assert.Equal(Time.GetUtcNow().UtcDateTime, decal.boughtTime!.Value, TimeSpan.FromMinutes(1));
    }

    [Fact]
    public void AnAccountIsMadeBeforeAnybodyIsSignedIn()
    {
        // Connects without SignIn, because creating a user must work while there is none; hence
        // the empty request body.
        Result(Client.Connect(App.Env));
        Answer(UserHandler.CreateUser, """{"userId":"01020304-0506-0708-090a-0b0c0d0e0f10"}""");
        Assert.Equal("01020304-0506-0708-090a-0b0c0d0e0f10", Result(Client.CreateUser()).ToString());
        Assert.Equal("createUser {}", Sent());
        Answer(UserHandler.CreateUser, "{}");
        Assert.Throws<InvalidDataException>(() => Result(Client.CreateUser()));
    }

    [Fact]
    public void SignInsAreLinkedAndTheCodeOfARefusalIsTheAnswer()
    {
        SignIn();
        Answer(UserHandler.LinkFacebookAccount, """{"code":447,"error":{"error":"taken"}}""");
        Assert.Equal(UrResponseCode.UR_FB_ACCOUNT_ALREADY_ASSOCIATED, Result(Client.LinkFacebookAccount("f", "t")));
        Assert.Equal("""linkFacebookAccount {"userId":"me","fbId":"f","fbToken":"t"}""", Sent());
        // No answer was set for this route, so the test server's default one counts as success.
        Assert.Equal(UrResponseCode.SUCCESS, Result(Client.RemoveGooglePlayAccount("g", "t")));
        Assert.Equal("""removeGooglePlayAccount {"userId":"me","googleplayId":"g","googleplayToken":"t"}""", Sent());
        Answer(UserHandler.GetUserWithAppleId, """{"publicId":"01020304-0506-0708-090a-0b0c0d0e0f10"}""");
        Assert.StartsWith("01020304", Result(Client.GetUserWithAppleId("a", "t"))!.publicId.ToString());
        Assert.Equal("""getUserWithAppleId {"appleId":"a","appleToken":"t"}""", Sent());
        Client.User = null;
        // The lambda doesn't go through Result, so the exception has to come from the call itself
        // and not from a task.
        Assert.Throws<ObjectDisposedException>(() => Client.LinkAppleAccount("a", "t"));
    }

    [Fact]
    public void WhatAnAnswerBringsIsInTheProfileWhenTheTaskEnds()
    {
        SignIn();
        var profile = App.UserProfile!;
        profile.Stats = profile.Stats with { Wins = 3, Score = 5 };
        Answer(UserHandler.GetExtraBattleReward, """{"user":{"totalBattles":9,"totalScore":700}}""");
        var placement = SignedIn.Record<PlacementData>("{}");
        Assert.True(Result(Client.GetExtraBattleReward(placement, Time.GetUtcNow().UtcDateTime, 50)));
        // The answer names battles and score but no wins: 5 becomes 700, while the 3 wins set
        // above must survive the merge.
        Assert.Equal((9, 700, 3), (profile.Stats.Battles, profile.Stats.Score, profile.Stats.Wins));

        Answer(UserHandler.GetInventory, """{"inventoryItems":[{"id":"00000000-0000-0000-0000-000000000007"}]}""");
        Assert.True(Result(Client.GetInventory()));
        Assert.True(
            profile.ConsumableInventory.Contains(new UserProfile.InventoryItem { id = new("00000000-0000-0000-0000-000000000007") }));
    }
}
