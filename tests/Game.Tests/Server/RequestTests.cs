/*
 * Checks the rules that requests share, using a few operations as examples: which ones wait for
 * each other, what counts as refused, what a lost connection does to them, and what may appear in
 * logs and reports. Tests script answers through Answer or Answers, start requests on Client and
 * let frames pass until the tasks finish. Sent then yields what the server received, and Taken the
 * notes made meanwhile, where "resync" means that ProfileUpdateFailed was raised.
 */
using System.Text.Json.Nodes;
using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server;
using Duskroll.Server.Routes;
using Duskroll.Shop;

namespace Duskroll.Tests.Server;

/// <summary>What all requests share: identification, order, and the handling of answers.</summary>
public sealed class RequestTests : ServerTest
{
    [Fact]
    public void WhatChangesTheProfileGoesOneAfterTheOther()
    {
        SignIn();
        var slow = new System.Threading.Tasks.TaskCompletionSource<JsonObject>();
        // The answer stays open until the test completes it, which holds back the flag request
        // queued behind the nickname.
        Answers[UserHandler.SetUserNickname] = _ => new(slow.Task);
        var name = Client.SetUserNickname("Ann");
        var flag = Client.SetUserFlag(default);
        var ad = Client.SetPellix("url");
        name.OnFinished(_ => Note("name"));
        // SetPellix was called last but finishes first, so it does not wait in the nickname's
        // queue.
        Assert.True(Result(ad));
        Assert.Equal("""setUserNickname {"userId":"me","name":"Ann"}""", Sent());
        Assert.Equal("""setPellix {"userId":"me","url":"url"}""", Sent());
        // Gives the flag request several frames in which it could wrongly be sent.
        Frames(5);
        Assert.Empty(Handler.Requests);

        // A refusal must raise the resync before the task's own callback runs, and must still let
        // the next request go.
        slow.SetResult(new() { ["code"] = 400, ["error"] = new JsonObject { ["error"] = "no" } });
        Assert.False(Result(name));
        Assert.Equal(["resync", "name"], Taken());
        Assert.True(Result(flag));
        Assert.Equal("""setUserCountryFlag {"userId":"me","flagId":"00000000-0000-0000-0000-000000000000"}""", Sent());
    }

    [Theory]
    [InlineData("""{"code":399}""", true)]
    [InlineData("""{"code":400}""", false)]
    [InlineData("""{"error":{"error":"but no code"}}""", true)]
    public void TheCodeAloneDecides(string answer, bool accepted)
    {
        // 399 is accepted and 400 refused; an error without a code is accepted. A refused
        // SetPellix causes no resync.
        SignIn();
        Answer(UserHandler.SetPellix, answer);
        Assert.Equal(accepted, Result(Client.SetPellix("")));
        Assert.Empty(Taken());
    }

    /// <summary>The claim is queued before the purchase is answered, and still sends the order's id from that answer.</summary>
    [Fact]
    public void AClaimKnowsWhatItsPurchaseWasToldMeanwhile()
    {
        SignIn();
        Answer(StoreHandler.BuyItem, """{"orderId":"00000000-0000-0000-0000-000000000009"}""");
        var order = new Store.Order(GameData.Current.Tanks.First().CreateItem(), Store.Currency.Soft, null, false);
        // The callback sets the id on the order that ClaimOrder has already been given, so the
        // claim's body must be made when it is sent, not when it is queued.
        Client.BuyTank(default, Store.Currency.Soft)
            .OnFinished<NetworkCoroutineTask<Order?>>(bought => order.UniqueId = bought.Result!.orderId);
        Client.ClaimOrder(order, Client.ServerTime);
        // The claim follows only after the purchase is answered. The first Sent drops the
        // purchase, the second reads the claim.
        FramesUntil(() => Handler.Requests.Count == 2);
        Sent();
        Assert.EndsWith("""00000009"}""", Sent());
    }

    /// <summary>The server's clock is an hour ahead. A claim whose purchase was never confirmed is only reported.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void AClaimIsDatedByTheServersClock(bool isConfirmed)
    {
        var time = Time.GetUtcNow().UtcDateTime.AddHours(1);
        // Must be set before SignIn, because the handler copies the greeting when the client
        // connects.
        Greeting["date"] = Json.Write(time);
        SignIn();
        OrderReporter.Subscribe(App.UserProfile!);
        var order = new Store.Order(GameData.Current.Tanks.First().CreateItem(), time, time, time, null)
        {
            UniqueId = isConfirmed ? UniqueId.Generate() : default,
        };
        App.UserProfile!.Orders.Add(order);
        order.Deliver();
        order.WillClaim(App.ServerTime);
        Assert.Equal(!isConfirmed, Reports.Exists(static report => report.StartsWith("OrderClaimError", StringComparison.Ordinal)));
        if (!isConfirmed)
            return;
        var sent = Json.Parse(Sent()["claimItem ".Length..])!;
        // The tolerance of a minute allows for time passing during the test, yet is far below the
        // hour between the two clocks.
        Assert.Equal(time, Json.Read<DateTime>(sent["timestamp"]), TimeSpan.FromMinutes(1));
    }

    /// <summary>Requests that are pending or queued when the connection is lost aren't sent on the next connection.</summary>
    [Fact]
    public void ALostLineEndsAllRequestsAndFreesTheLock()
    {
        SignIn();
        // These answers never complete, so the first two requests stay pending and the third stays
        // queued behind the nickname.
        Answers[UserHandler.SetUserNickname] =
            Answers[UserHandler.SetPellix] = _ => new(new System.Threading.Tasks.TaskCompletionSource<JsonObject>().Task);
        Task<bool>[] lost = [Client.SetUserNickname("a"), Client.SetPellix(""), Client.SetUserFlag(default)];
        Sent();
        // The next connection replaces Handler, so the old one is kept to count what it received.
        // Of its two requests Sent has taken one; a single one left proves that the flag never
        // arrived.
        var former = Handler;
        var next = Client.Connect(App.Env);
        Result(next);
        FramesUntil(() => lost.All(task => task.IsFinished));
        // The last one has waited for the others and was never sent.
        Assert.Equal(
            [typeof(LostAnswerException), typeof(LostAnswerException), typeof(TimeoutException)],
            lost.Select(static task => task.Exception!.GetType()));
        Assert.Empty(Taken());
        Assert.Single(former.Requests);

        // Until Client.User is set on the new connection, a request ends at once with an
        // exception.
        Assert.IsType<ObjectDisposedException>(Client.SetUserNickname("nobody").Exception);
        Client.User = App.UserProfile;
        // Would never finish if the lost nickname request still held the queue.
        Assert.True(Result(Client.SetUserFlag(default)));
        Assert.StartsWith("setUserCountryFlag", Sent());
        Assert.Empty(Handler.Requests);

        Client.Disconnect();
        Assert.IsType<ObjectDisposedException>(Client.SetUserFlag(default).Exception);
        // Only the attempt after Disconnect is reported, not the one made without a user. The
        // report names the arguments but neither the token nor the private id.
        var report = Assert.Single(Reports, r => r.StartsWith("AttemptRequest", StringComparison.Ordinal));
        Assert.Contains("flagId", report);
        Assert.DoesNotContain(Token, report);
        Assert.DoesNotContain(App.UserProfile!.Id.ToString(), report);
    }

    /// <summary>Otherwise it would take the place of one whose response was lost, at the end of the run.</summary>
    [Fact]
    public void ARequestThatWasNotSentHasNoLostResponse()
    {
        SignIn();
        Client.Disconnect();
        Assert.IsType<ObjectDisposedException>(Client.SetUserFlag(default).Exception);
        // Disposed by hand to go through what happens at the end of the run; nothing may be kept
        // for the request that failed.
        Host.Get<LostAnswers>().Dispose();
        Assert.Null(Host.Get<LostAnswers>().Requests);
    }

    [Fact]
    public void WhatWouldLetOthersInIsWrittenDownNowhere()
    {
        const string LinkToken = "link-secret";
        SignIn();
        // The token sits in an object inside an array inside the error, so masking only the top
        // level of an answer would not be enough.
        Answer(UserHandler.SetPellix, $$$"""{"code":400,"error":{"error":"no","sent":[{"accessToken":"{{{Token}}}"}]}}""");
        Assert.False(Result(Client.SetPellix("")));
        Assert.Contains(Logged, static line => line.Contains("is refused") && line.Contains("accessToken"));
        Client.Disconnect();
        Func<string, string, object>[] links =
            [Client.LinkFacebookAccount, Client.LinkAppleAccount, Client.LinkGameCenterAccount, Client.LinkGooglePlayAccount];
        // The connection is closed, so each link attempt is reported with its arguments: the name
        // must appear, the link token must not.
        foreach (var link in links)
            link("Ann", LinkToken);
        Assert.Equal(4, Reports.Count(static report => report.StartsWith("AttemptRequest") && report.Contains("Ann")));
        string[] secrets = [Token, LinkToken, App.UserProfile!.Id.ToString()];
        Assert.DoesNotContain(Logged.Concat(Reports), line => secrets.Any(line.Contains));
    }
}
