using Duskroll.LocalServer.Accounts;
using Duskroll.Players.Records;

namespace Duskroll.Tests.Accounts;

/// <summary>Event rewards that were earned but not collected in time.</summary>
public sealed class PromiseTests : AccountServerTest
{
    private static readonly DateTime _lastEvening = new(2027, 6, 20, 22, 0, 0, DateTimeKind.Utc);
    private static readonly DateTime _christmas = new(2027, 12, 20, 12, 0, 0, DateTimeKind.Utc);

    /// <summary>The player earns the rewards on the last evening and comes back weeks later, when the configuration has others.</summary>
    [Fact]
    public void WhatWasReachedComesByLetter()
    {
        Reach();
        var (paid, drawn) = (Gifts("events.recharge"), Gifts("crates-draw.lucky-draw"));
        Assert.Equal((3, 2), (paid.Count, drawn.Count));
        Time.Offset += TimeSpan.FromDays(80);
        Fetch();
        var letters = Kept(static player => player.Letters.Where(static letter => letter.annex != null)
            .Select(static letter => (letter.titleByLangs!["en"], Json.Write(letter.annex)!.ToJsonString())).ToList());
        Assert.Equal(
            [.. paid.Select(static gift => ("Quartermaster’s thanks", gift)), .. drawn.Select(static gift => ("Lucky Draw", gift))],
            letters.AsEnumerable().Reverse().TakeLast(5));
        Fetch();
        Assert.Equal(letters.Count, Kept(static player => player.Letters.Count(static letter => letter.annex != null)));
    }

    /// <summary>Letters that are never opened must not fill the account, since a full one can't store the reward of a battle.</summary>
    [Fact]
    public void YearsOfLettersFillNoAccountAndCostNoGift()
    {
        SignIn();
        var gold = Kept().hardCurrency;
        for (var year = 0; year < 4; year++)
        {
            Change(static player =>
            {
                for (var week = 0; week < 52; week++)
                {
                    Mailer.SendReward(player, "letters.legion-mission", new() { hardCurrency = 1 });
                    Mailer.SendNotice(player, "events.seven-days");
                }
            });
        }
        var waiting = Kept(static player => player.Letters.Sum(static letter => letter.annex?.hardCurrency ?? 0));
        Assert.Equal((gold + 208, true), (Kept().hardCurrency + waiting, waiting > 0));
    }

    /// <summary>A reward that is claimed in a window still open after the event's end is granted at once, and not sent by letter as
    /// well.</summary>
    [Fact]
    public void WhoPressesAfterTheEndGetsItAtOnce()
    {
        Reach();
        Time.Offset += TimeSpan.FromHours(3);
        var tickets = Kept().luckyTicket;
        Assert.NotNull(Result(Client.ClaimAccumulativeActivityReward("5")));
        Assert.Null(Result(Client.ClaimAccumulativeActivityReward("5")));
        Assert.Equal(tickets + 2, Kept().luckyTicket);
        Fetch();
        Assert.Equal(
            2, Kept(static player => player.Letters.Count(static letter => letter.titleByLangs?["en"] == "Quartermaster’s thanks")));
    }

    [Fact]
    public void AGiftOfALevelComesOnceThoughItsTimeIsUp()
    {
        SignIn();
        Server.Configuration.Values.activity!.newPlayerScoreActivity!.endDate = $"{Server.Now.AddHours(1):O}";
        Change(player => player.User.levelId = Data.PlayerLevels.First(static level => level.Level == 15).UniqueId);
        Time.Offset += TimeSpan.FromHours(3);
        Assert.NotNull(Result(Client.ClaimNewPlayerScoreActivityReward("15")));
        Assert.Null(Result(Client.ClaimNewPlayerScoreActivityReward("15")));
        Fetch();
        // The gifts of the two levels before.
        var letters =
            Kept(static player => player.Letters.FindAll(static letter => letter.isLeftover).ConvertAll(static letter => letter.annex!));
        Assert.Equal((2, 0), (letters.Count, letters.Sum(static gift => gift.chests.Count)));
    }

    /// <summary>Twelve visits earn three crates. One is collected in time, one after the end, and one comes by letter.</summary>
    [Fact]
    public void TheCratesOfChristmasAreHisAfterTheNewYear()
    {
        GoTo(_christmas);
        SignIn();
        for (var day = 0; day < 12; day++)
        {
            Result(Client.GetXmasEvent());
            Time.Offset += TimeSpan.FromDays(1);
        }
        Assert.NotNull(Result(Client.CollectXmasBigReward()));
        GoTo(new DateTime(2028, 1, 3, 0, 1, 0, DateTimeKind.Utc));
        Assert.Equal("big_1", Result(Client.CollectXmasBigReward())!.key);
        Fetch();
        Assert.Null(Result(Client.CollectXmasBigReward()));
        // Includes crates that were collected but not opened.
        Assert.Equal(2, CountCratesOfChristmas());
    }

    /// <summary>The next Christmas is already on the calendar and the player doesn't visit it, or the clock was ahead and is right
    /// again.</summary>
    [Theory]
    [InlineData(370, true)]
    [InlineData(-15, true)]
    [InlineData(-15, false)]
    public void ACrateOfChristmasComesOnce(int days, bool isFetched)
    {
        GoTo(_christmas);
        SignIn();
        for (var day = 0; day < 4; day++)
        {
            Result(Client.GetXmasEvent());
            Time.Offset += TimeSpan.FromDays(1);
        }
        Time.Offset += TimeSpan.FromDays(15);
        if (isFetched)
            Fetch();
        else
            Kept();
        Time.Offset += TimeSpan.FromDays(days);
        var taken = Result(Client.CollectXmasBigReward()) == null ? 0 : 1;
        Fetch();
        Assert.Equal(1, taken + CountCratesOfChristmas());
    }

    [Fact]
    public void AGiftForPaymentsComesOnceThoughTheClockWasAhead()
    {
        Reach();
        Time.Offset += TimeSpan.FromDays(80);
        Fetch();
        Time.Offset -= TimeSpan.FromDays(80);
        Assert.Null(Result(Client.ClaimAccumulativeActivityReward("5")));
        Assert.Empty(Gifts("events.recharge"));
    }

    /// <summary>The configuration drops events from which the player still has rewards: a climb in progress, a level's gift and a completed
    /// set of packs.</summary>
    [Fact]
    public void WhatIsTakenOffTheCalendarComesByLetter()
    {
        SignIn();
        var told = Server.Configuration.Values;
        var set = told.activity!.multiPacksActivity!;
        Change(player =>
        {
            player.User.levelId = Data.PlayerLevels.First(static level => level.Level == 13).UniqueId;
            player.User.packsStates = set.packs!.ToDictionary(
                static pack => pack, player => new UserProfile.AdState { cycleStartDate = Server.Now, cycleCount = 1 });
            player.Account.Tower = new() { isInTower = true, level = 4, totalRewards = new() { softCurrency = 77 } };
        });
        Fetch();
        Assert.DoesNotContain(Kept(static player => player.Letters), static letter => letter.isLeftover);
        (told.fortuneTower, told.activity.newPlayerScoreActivity, told.activity.multiPacksActivity) = (null, null, null);
        Kept();
        Fetch();
        Fetch();
        var gifts =
            Kept(static player => player.Letters.FindAll(static letter => letter.isLeftover).ConvertAll(static letter => letter.annex!));
        Assert.Equal(
            (3, 77, 1, set.rewards!.duroz.Single()),
            (gifts.Count, gifts.Sum(static gift => gift.softCurrency), gifts.Sum(static gift => gift.patterns.Count), gifts.SelectMany(
                static gift => gift.duroz).Single()));
    }

    /// <summary>The letter was meant to expire after two weeks, but its gift wasn't claimed.</summary>
    [Fact]
    public void ALetterStaysForAsLongAsItsGift()
    {
        SignIn();
        Change(static player => Mailer.SendThanks(player, minutes: 5));
        Time.Offset += TimeSpan.FromDays(20);
        var letter = Assert.Single(Thanks());
        Result(Client.MarkUserEmailAsRead(letter.emailId, true));
        Assert.NotNull(Result(Client.ReceiveEmailReward(letter.emailId)));
        Assert.Empty(Thanks());

        List<Email.UserEmail> Thanks() =>
            Result(Client.GetUserEmails())!.emails!.FindAll(static letter => letter.title == "Thank you for waiting");
    }

    private int CountCratesOfChristmas() => Kept(static player => player.Letters.Count(static letter =>
        letter is { annex.chests.Count: > 0 } && letter.titleByLangs!["en"] == "Christmas"));

    private void Reach()
    {
        GoTo(_lastEvening);
        SignIn();
        Change(static player =>
        {
            player.User.hardCurrency += 1000;
            player.User.accumulativeRecharge!.Last().Value.totalRecharge = "20";
            player.LuckyDraw.DrawTenTimes();
        });
    }

    private List<string> Gifts(string title) => Kept(player => player.Account.Promises.Where(promise => promise.Event == title)
        .Select(static promise => Json.Write(promise.Gift)!.ToJsonString()).ToList());

    private void GoTo(DateTime date) => Time.Offset += date - Server.Now;

    private T Kept<T>(Func<Player, T> read)
    {
        T? found = default;
        Change(player => found = read(player));
        return found!;
    }
}
