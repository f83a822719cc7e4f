/*
 * Requests the pages of the account server over HTTP as the signed-in client and compares the
 * answers with the server's state. Fetch is for pages that must succeed, while Ask also returns
 * refusals. The captcha tests go through the whole course: a flag set by the server, the picture's
 * page, answers sent by the client, and the ban or release that follows.
 */
using Duskroll.Data;
using Duskroll.Engine.Web;
using Duskroll.LocalServer.Accounts;
using Duskroll.Players.Records;

namespace Duskroll.Tests.Accounts;

/// <summary>HTTP pages of the account server.</summary>
public sealed class PageTests : AccountServerTest
{
    /// <summary>Applying the served configuration to the game's data changes no value.</summary>
    [Fact]
    public void TheConfigurationTellsTheGamesOwnData()
    {
        SignIn();
        var document = Json.Parse(Fetch("/metadata"))!;
        Assert.Equal(Server.Configuration.Hash, (string)document["shasum"]!);
        var told = Json.Read<Metagame>(document["metagameJson"])!;
        Assert.Equal(1200, told.game!.energyRechargeTimeSec);
        Assert.Equal(Data.Packs.Count, told.store!.pack!.Count);
        Assert.True(told.store.pack[Data.Packs.First(pack => pack.Name == "Full Tank of Fuel").UniqueId].energy > 0);
        Assert.Equal(1, told.store.decal!.Values.Min(decal => decal.armorIncrease));
        foreach (var tank in Data.Tanks)
        {
            // The page tells an engine's gain as movement, the game's data as force. Multiplying
            // by friction and mass and dividing by SpeedToMovement turns it back, and the last
            // upgrade must match the part's last level within 0.01.
            var (of, part) = (told.store.tank![tank.UniqueId], tank.Parts.Engine);
            var force = of.upgrades!.engine![^1].movementIncrease * of.forwardFriction * tank.Mass / TankData.SpeedToMovement;
            Assert.Equal(part[part.Count].AttributesChange.Force.Bias, force, 0.01f);
            Assert.Equal(tank.BaseStoreInfo.SoftCurrency.RawValue, of.purchaseInfo!.soft);
        }
    }

    [Fact]
    public void SolvingTheCaptchaClearsTheBotFlag()
    {
        SignIn();
        Server.FlagAsBot(Client.User!.Id.ToString()[..8]);
        Assert.True(Result(Client.FindMatch(Data.Modes[0].UniqueId, default)).Error.HasCustomError(HandlerErrorCode.BotFlag));
        Assert.False(Result(Client.ClearBotFlag("")).valid);
        Assert.NotEmpty(Fetch($"/captcha/{Profile.PublicId}"));
        Assert.False(Result(Client.ClearBotFlag("wrong")).valid);
        // The empty answer and the first wrong one were attempts 1 and 2, so the loop makes 3 and
        // 4, which are still without a ban. The fifth brings it, for an hour.
        for (var i = 3; i < 5; i++)
            Assert.False(Result(Client.ClearBotFlag("wrong")).banned);
        Assert.True(Result(Client.ClearBotFlag("wrong")).banned);
        Assert.Equal(Server.Now.AddHours(1), Kept().bannedUntil!.Value, TimeSpan.FromMinutes(1));

        // The page draws its picture from this source, so a second source with the same seed
        // yields the same text. It has to be set before the page is fetched. The answer is sent in
        // lower case to show that case doesn't matter.
        Server.Pages!.Chance = new RandomSource(7);
        Assert.NotEmpty(Fetch($"/captcha/{Profile.PublicId}"));
        Assert.True(Result(Client.ClearBotFlag(new CaptchaPicture(new RandomSource(7)).Text.ToLowerInvariant())).valid);
        Change(player => Assert.False(player.Account.IsTakenForBot));
    }

    /// <summary>Players are flagged by the beginning of their private id, which may fit several.</summary>
    [Fact]
    public void AnAmbiguousIdFlagsNoPlayerAsABot()
    {
        SignIn();
        var first = Profile.Id;
        SignIn();
        // An empty beginning fits both players who signed in, so neither may be flagged.
        Server.FlagAsBot("");
        Assert.All(
            (UniqueId[])[first, Profile.Id], id => Assert.False(Use(id, static player => player.Account.IsTakenForBot)));
    }

    /// <summary>Each request creates a new captcha, so fetching it for another player would make that player's answer wrong.</summary>
    [Fact]
    public void ACaptchaIsServedOnlyToItsPlayer()
    {
        // The first refusal is for a player who isn't flagged. The second is for one who is, but
        // whose captcha is requested by somebody else from another address.
        SignIn();
        Assert.Equal(404, Ask($"/captcha/{Profile.PublicId}").StatusCode);
        var (client, _) = SilentClient.Enter(Server, System.Net.IPAddress.Parse("192.168.0.7"));
        LeaveContext();
        var elsewhere = Server.Use(client.AccountId, static player =>
        {
            player.Account.IsTakenForBot = true;
            return player.User.publicId;
        }).AsTask().GetAwaiter().GetResult();
        Assert.Equal(404, Ask($"/captcha/{elsewhere}").StatusCode);
    }

    [Fact]
    public void TheEchoTellsFromWhereSomebodyCalls()
    {
        SignIn();
        Assert.Equal("127.0.0.1\n", Fetch("/address"));
    }

    private string Fetch(string path)
    {
        var answer = Ask(path);
        Assert.Equal(200, answer.StatusCode);
        return answer.Text;
    }

    /// <summary>
    /// The request only gets on while frames run, so it is driven to its end here and returned
    /// whatever its status.
    /// </summary>
    private WebRequest Ask(string path)
    {
        var request = new WebRequest(Client.BuildMetagameServerHttpUrl(path)).Send();
        FramesUntil(() => request.IsDone);
        return request;
    }
}
