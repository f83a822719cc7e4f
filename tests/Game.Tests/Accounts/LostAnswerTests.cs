/*
 * Tests that rewards aren't lost from sight when the answer to a request gets lost. The game
 * connects through a relay that can swallow the answers to chosen requests, while the server
 * carries them out. Prepare makes a reward available in the account and Ask requests it. After the
 * loss, Connect opens a new connection and fetches the profile, from which LostAnswers learns the
 * gains that TakeGains hands out. The relay has to be told what to lose after Connect, so that the
 * connection itself succeeds.
 */
using Duskroll.Crates;
using Duskroll.Data;
using Duskroll.Events.Tower;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server;
using Duskroll.Server.Routes;

namespace Duskroll.Tests.Accounts;

/// <summary>The connection breaks between a request and its answer: the account has paid and got something, and the game knows of
/// neither.</summary>
public sealed class LostAnswerTests : AccountServerTest
{
    private readonly Relay _line;

    public LostAnswerTests()
    {
        SignIn();
        // Moves the clock to one hour after the token shop opens, wherever it stands now: with an
        // opening in 3 days it adds 73 hours.
        Time.Offset += Server.Configuration.Values.tokenShop!.StartDate!.Value - Server.Now + TimeSpan.FromHours(1);
        Change(Veteran.Become);
        // Has to exist before Connect, which takes the port from it.
        _line = new Relay(Server.Port);
        Connect();
    }

    public override void Dispose()
    {
        // The relay is closed first, as it leads to the server that the base class set up.
        _line.Dispose();
        base.Dispose();
    }

    /// <summary>The next profile lists the rewards of a request whose response was lost, once.</summary>
    [Theory]
    [InlineData("ten draws")]
    [InlineData("gift of the draw")]
    [InlineData("season shop")]
    [InlineData("tower")]
    [InlineData("card")]
    [InlineData("letter")]
    [InlineData("check-in")]
    [InlineData("mission")]
    [InlineData("cup")]
    [InlineData("coupon")]
    [InlineData("Christmas")]
    public void WhatCameUnseenIsToldWithTheNextProfile(string kind)
    {
        // Moved before Prepare and Connect, so that account and game both see the day in December.
        if (kind == "Christmas")
            Time.Offset += new DateTime(2026, 12, 20, 9, 0, 0, DateTimeKind.Utc) - Server.Now;
        Prepare(kind);
        Connect();
        // Taken after Prepare, so that a difference later can only come from the request.
        var before = Holdings.Of(Kept());
        _line.LoseAnswerTo("metagame.");
        var request = Ask(kind);
        FramesUntil(() => request.IsFinished);
        Assert.IsType<LostAnswerException>(request.Failure);
        // Shows that the server did carry out the request, without which the rest would prove
        // nothing.
        Assert.NotEqual(before, Holdings.Of(Kept()));

        // The player closes the game, and opens it again.
        Host.Put(new LostAnswers());
        // The new LostAnswers has no memory of the request, so what it reports must have come from
        // outside it.
        Connect();
        var gains = LocalProfile.SumUp(Host.Get<LostAnswers>().TakeGains());
        Assert.True(gains.HasRewards);
        // Crates are opened one by one instead.
        Assert.Empty(gains.chests);
        Assert.Equal(Holdings.Of(Kept()), Holdings.Of(Profile));
        // A further profile must not bring the same gains again.
        Fetch();
        Assert.Empty(Host.Get<LostAnswers>().TakeGains());
    }

    /// <summary>The profile that is lost tells of yesterday's missions, which the server has paid.</summary>
    [Fact]
    public void MissionsThatWerePaidWithALostProfileAreTold()
    {
        // Fulfils the missions without collecting them and remembers the silver from before they
        // are paid.
        var silver = Change(static player =>
        {
            foreach (var mission in player.Missions.missions!.Values)
                mission.progress = mission.targetValue;
        }).softCurrency;
        Time.Offset += TimeSpan.FromDays(1);
        _line.LoseAnswerTo(UserHandler.GetUser);
        // The first profile of the new day is what pays the missions, and this is the one that
        // gets lost.
        var fetched = Client.GetUserProfile(Profile.Id);
        FramesUntil(() => fetched.IsFinished);
        Assert.False(fetched.Valid);
        Connect();
        var gains = LocalProfile.SumUp(Host.Get<LostAnswers>().TakeGains());
        // The gains must equal what the account has received since. MissionsPay is null because
        // the second profile pays nothing itself.
        Assert.Equal((Kept().softCurrency - silver, null), (gains.softCurrency, Profile.MissionsPay));
        Assert.True(gains.softCurrency > 0);
    }

    [Fact]
    public void WhoClosesTheGameWhileItWaitsIsToldLater()
    {
        Prepare("ten draws");
        Connect();
        using var answer = HoldAnswers();
        _ = Client.TenTimesLuckDraw();
        // Lets the request leave the game before its LostAnswers is disposed of.
        Frames(5);
        Host.Get<LostAnswers>().Dispose();
        answer.Set();
        Host.Put(new LostAnswers());
        // The released answer no longer finds its receiver, so the draws are looked for in the
        // stored account.
        FramesUntil(() => Kept().luckDrawStates!.count == 10);
        Connect();
        Assert.NotEmpty(Host.Get<LostAnswers>().TakeGains());
    }

    /// <summary>The next profile lists no rewards of requests that were answered or refused.</summary>
    [Fact]
    public void AnAnswerThatCameIsNotToldAgain()
    {
        Assert.True(Result(Client.SingleLuckDraw("free")) != null);
        // The free draw is used up, so this request is refused and its refusal is lost, too.
        // Nothing was gained, so nothing may be told.
        _line.LoseAnswerTo("metagame.");
        var refused = Client.SingleLuckDraw("free");
        FramesUntil(() => refused.IsFinished);
        Connect();
        Assert.Empty(Host.Get<LostAnswers>().TakeGains());
    }

    /// <summary>A game that has just come home asks for many things at once.</summary>
    [Fact]
    public void WhatCameIsToldAlsoAmongManyLostAnswers()
    {
        Prepare("letter");
        Connect();
        var letter = Use(Profile.Id, static player => player.Letters[0].emailId);
        _line.LoseAnswerTo("metagame.");
        var questions = Enumerable.Range(0, 30).Select(static _ => Client.GetPartiesForClan(default));
        // The questions are sent while the array is being filled, as Select is lazy. The letter's
        // request is therefore the oldest of 31, with 30 others after it.
        Task[] requests = [Client.ReceiveEmailReward(letter), .. questions];
        FramesUntil(() => Array.TrueForAll(requests, static request => request.IsFinished));
        Connect();
        Assert.NotEmpty(Host.Get<LostAnswers>().TakeGains());
    }

    private void Connect()
    {
        App.UseEnvironment(new AppEnvironment { _url = "127.0.0.1", _port = _line.Port });
        // Keeps the account of the last profile, so that a reconnect leads back to the same
        // player.
        App.Env.GUID = Profile.Id.ToString();
        Assert.Equal(ConnectionResult.Success, Result(Client.Connect(App.Env)));
        Fetch();
    }

    /// <summary>
    /// Money and tokens are given for every kind, and some kinds need no more than these.
    /// </summary>
    private void Prepare(string kind) => Change(player =>
    {
        (player.User.hardCurrency, player.User.softCurrency) = (5000, 50_000);
        player.Tokens[Data.Tokens.OfType<IntegralTokenData>().Single().UniqueId] = 500;
        if (kind == "gift of the draw")
            (player.User.luckDrawStates!.count, player.User.luckDrawStates.receivedRewards) = (10, []);
        if (kind == "tower")
        {
            // Turns a card that doesn't end the run, so that there is a reward to claim.
            player.Tower.Start(FortuneTowerManager.FortuneTower_Free);
            player.Tower.TurnCard(player.Tower.Show().currentRewards!.FindIndex(static card => !card.death));
        }
        // Put at the front, because both Ask and the test with many requests take the first
        // letter.
        if (kind == "letter")
            player.Letters.Insert(0, new()
            {
                emailId = UniqueId.Generate(), title = "A gift", startTime = player.Now, status = Email.EMAIL_AVAILABLE_REWARD,
                annex = new() { hardCurrency = 5 },
            });
        if (kind == "check-in")
            player.Account.CheckIn = null;
        if (kind == "coupon")
            (player.User.vipEndingDate, player.User.activeVipHcRewardId, player.User.activeVipHcRewardExpiringDate) =
                (player.Now.AddDays(1), Data.RewardCoupons[0].UniqueId, player.Now.AddDays(1));
        if (kind == "mission")
            player.Missions.missions!.Values.First().progress = player.Missions.missions.Values.First().targetValue;
        // The wins are complete and the end isn't acknowledged yet, which leaves the reward open.
        if (kind == "cup")
            player.Account.Cups.Add(new()
            {
                playerPublicId = player.User.publicId, tournamentId = Data.Tournaments[0].UniqueId, pendingAcknowledgeEnd = true,
                currentWins = Data.Tournaments[0].WinsNeeded,
            });
    });

    private Task Ask(string kind)
    {
        var (pack, card, letter, mission) = (default(UniqueId), default(UniqueId), default(UniqueId), default(UniqueId));
        // Looks up all the ids whatever the kind is. Where the account has no running shop or no
        // letter, the id stays default, which doesn't matter to the other kinds.
        Change(player =>
        {
            pack = player.SeasonShop.Running?.packs!.First(static entry => entry.Value.rewards!.decals.Count > 0).Key ?? default;
            card = player.CardShop.Today.shop!.powerups![^1].id;
            letter = player.Letters.FirstOrDefault()?.emailId ?? default;
            mission = player.Missions.missions!.Values.First().missionId;
        });
        // The last arm serves "cup", but takes any unknown kind as well. A new kind needs its own
        // arm here, and a branch in Prepare if money and tokens aren't enough.
        return kind switch
        {
            "ten draws" => Client.TenTimesLuckDraw(),
            "gift of the draw" => Client.ClaimLuckDrawExtraRewards("10"),
            "season shop" => Client.ExchangeToken(pack, 1),
            "tower" => Client.CompleteFortuneTower(FortuneTowerManager.FortuneTower_Claim),
            "card" => Client.BuyPowerup(card),
            "letter" => Client.ReceiveEmailReward(letter),
            "check-in" => Client.GetNewCheckInRewards(0, -1, true, false),
            "coupon" => Client.ClaimHcRewardCoupon(Data.RewardCoupons[0].UniqueId),
            "Christmas" => Client.GetXmasEvent(),
            "mission" => Client.CollectDailyMissionReward(mission),
            _ => Client.CollectTournamentRewards(Profile.PublicId, Data.Tournaments[0].UniqueId),
        };
    }
}
