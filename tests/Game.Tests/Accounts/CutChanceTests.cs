/*
 * Breaks the connection at different moments of a paid or random step and checks that price and
 * result stay together. For each delay, Prepare makes the step possible, Count takes a snapshot,
 * Ask sends the request, and the line is cut some frames later. After a new sign-in a second
 * snapshot must equal the first or differ by exactly one complete step. The step's name links
 * Prepare, Count, PriceOf and Ask, so a new step needs its case in them; Count and Ask treat an
 * unknown name as "card".
 */
using Duskroll.Crates;
using Duskroll.Events.Tower;
using Duskroll.Players.Records;

namespace Duskroll.Tests.Accounts;

/// <summary>The connection breaks during each step of the fortune tower, the lucky draw, an exchange and a purchase.</summary>
public sealed class CutChanceTests : AccountServerTest
{
    /// <summary>
    /// Single fails if the game's data has no token of this type or more than one.
    /// </summary>
    private readonly UniqueId _coin = Data.Tokens.OfType<IntegralTokenData>().Single().UniqueId;

    public CutChanceTests()
    {
        // Moves the clock to one hour after the season's start, forwards or backwards. If the
        // start is 3 days ahead, the offset grows by 3 days and 1 hour.
        Time.Offset += (SignInAndFindSeason() - Server.Now) + TimeSpan.FromHours(1);
        // The amounts last for all delays: twelve exchanges at 80 coins take 960 of the 5000.
        Change(player =>
        {
            (player.User.levelId, player.User.rankId) = (Data.PlayerLevels[^1].UniqueId, Data.Ranks[^1].UniqueId);
            (player.User.totalBattles, player.User.hardCurrency, player.User.softCurrency, player.User.luckyTicket) =
                (100, 100_000, 100_000, 100);
            player.Tokens[_coin] = 5000;
        });
        Fetch();
    }

    /// <summary>Either the step was paid for and done, or neither; afterwards the next one works.</summary>
    [Theory]
    [InlineData("start")]
    [InlineData("turn")]
    [InlineData("mine")]
    [InlineData("revive")]
    [InlineData("leave")]
    [InlineData("draw")]
    [InlineData("ten draws")]
    [InlineData("gift")]
    [InlineData("exchange")]
    [InlineData("card")]
    public void ACutLinePaysAndGivesOnceOrNotAtAll(string step)
    {
        var outcomes = new HashSet<bool>();
        // With a delay of 0 the line is cut before a single frame has followed the request.
        foreach (var delay in (int[])[0, 1, 2, 3, 5, 8])
        {
            Prepare(step);
            var before = Count(step);
            var request = Ask(step);
            Frames(delay);
            Client.Disconnect();
            SignIn(Profile.Id);
            // The cut must also end the request on the client, or its caller would wait on.
            Assert.True(request.IsFinished);
            var after = Count(step);
            // For "start", gold falling from 100,000 to 99,985 raises Paid from -100,000 to
            // -99,985, which is the price of 15, while Got goes from 0 to 1.
            Assert.True(
                after == before || after == (before.Paid + PriceOf(step), before.Got + 1),
                $"{step} after {delay} frames: {before} became {after}");
            outcomes.Add(after != before);
            // The client shows the server's state, and the player can go on from there.
            Result(Client.GetFortuneTower());
            // The cut step may have been done, so the state is set up again and a new snapshot
            // taken before the step is repeated.
            Prepare(step);
            before = Count(step);
            // Finish either returns true or fails, so the condition holds the first time and the
            // step is requested once.
            FramesUntil(() => Ask(step) is var again && Finish(again));
            Assert.Equal((before.Paid + PriceOf(step), before.Got + 1), Count(step));
        }
        Assert.NotEmpty(outcomes);
    }

    /// <summary>
    /// Signs in before the caller reads the server's time for the difference. A season without a
    /// start date makes this throw.
    /// </summary>
    private DateTime SignInAndFindSeason()
    {
        SignIn();
        return Server.Configuration.Values.tokenShop!.StartDate!.Value;
    }

    private bool Finish(Task request)
    {
        FramesUntil(() => request.IsFinished);
        Assert.True(request.Valid);
        return true;
    }

    /// <summary>Brings the account into the state in which the step is possible.</summary>
    private void Prepare(string step) => Change(player =>
    {
        // A climb can only be paid for after the day's free one.
        player.Account.FreeClimb = player.Now.Date;
        var tower = player.Tower.Show();
        if (step is "start" && tower.isInTower)
            player.Tower.Leave(FortuneTowerManager.FortuneTower_Abandon);
        // Each of these steps gets a new climb. Its price is paid here, before the snapshot, and
        // so isn't counted. For "revive" the deadly card is turned as well, since only a failed
        // climb can be resumed.
        if (step is "turn" or "mine" or "revive" or "leave")
        {
            if (tower.isInTower)
                player.Tower.Leave(FortuneTowerManager.FortuneTower_Abandon);
            player.Tower.Start(FortuneTowerManager.FortuneTower_Gold);
            if (step == "revive")
                player.Tower.TurnCard(player.Tower.Show().currentRewards!.FindIndex(static card => card.death));
        }
        // The count of 5 matches the reward "5" that Ask claims, and the emptied list lets it be
        // claimed again in the next round.
        if (step == "gift")
            (player.User.luckDrawStates!.count, player.User.luckDrawStates.receivedRewards) = (5, []);
        // Forgets earlier purchases, so that those of previous rounds don't use up a limit. The
        // exchange below is reset for the same reason.
        if (step == "card")
            player.CardShop.Today.shop!.powerups!.ForEach(static card => card.timesBought = 0);
        if (step == "exchange")
            player.Account.Coins.Bought.Clear();
    });

    /// <summary>The total price paid for the step so far, and how often it was done. Effects of prizes and mines aren't counted.</summary>
    private (long Paid, long Got) Count(string step)
    {
        (long, long) counted = default;
        Change(player =>
        {
            var (user, tower) = (player.User, player.Tower.Show());
            // Paid is the negated balance, so it rises when something is spent. Ten draws are one
            // step: a count going from 7 to 17 raises the quotient from 0 to 1.
            counted = step switch
            {
                "start" => (-user.hardCurrency, tower.isInTower ? 1 : 0),
                "turn" => (0, tower.level),
                "mine" => (0, tower.deathCount),
                "revive" => (-user.hardCurrency, tower.status == FortuneTowerManager.FortuneTowerStatus_Resurgence ? 1 : 0),
                "leave" => (0, tower.isInTower ? 0 : 1),
                "draw" => (-user.luckyTicket, user.luckDrawStates!.count),
                "ten draws" => (0, user.luckDrawStates!.count / 10),
                "gift" => (0, user.luckDrawStates!.receivedRewards.Count),
                "exchange" => (-player.Tokens[_coin], player.Inventory.Count(
                    static item => item.type == UserProfile.InventoryItem.ConsumableType.Decal)),
                _ => (-user.softCurrency, player.Cards.GetValueOrDefault(CardOf(player))),
            };
        });
        return counted;
    }

    /// <summary>
    /// Count and Ask both use this choice, so the card that is counted is the one that is bought.
    /// Its rarity has to fit the price in PriceOf.
    /// </summary>
    private static UniqueId CardOf(LocalServer.Accounts.Player player) =>
        player.CardShop.Today.shop!.powerups!.Find(static card => card.rarity == "Common")!.id;

    /// <summary>
    /// These are the expected prices in the unit that Count measures for the step. Where Count
    /// reports 0 as paid, the price here must be 0 too.
    /// </summary>
    private static int PriceOf(string step) =>
        step switch { "start" => 15, "revive" => 5, "draw" => 1, "exchange" => 80, "card" => 10, _ => 0 };

    /// <summary>
    /// Returns the request without waiting for it, so that the caller can cut the line while it is
    /// under way.
    /// </summary>
    private Task Ask(string step)
    {
        var (tower, card, pack) = (new FortuneTower(), default(UniqueId), default(UniqueId));
        Change(player =>
        {
            (tower, card) = (player.Tower.Show(), CardOf(player));
            // The pack must contain a decal, because Count recognises an exchange by the decals in
            // the inventory.
            pack = player.SeasonShop.Running!.packs!.First(static entry => entry.Value.rewards!.decals.Count > 0).Key;
        });
        // Only the chosen arm is evaluated, so one request is sent, and the tower's cards are
        // needed only for "turn" and "mine".
        return step switch
        {
            "start" => Client.StartFortuneTower(FortuneTowerManager.FortuneTower_Gold),
            "turn" => Client.UpadteFortuneTower(tower.currentRewards!.FindIndex(static turned => !turned.death)),
            "mine" => Client.UpadteFortuneTower(tower.currentRewards!.FindIndex(static turned => turned.death)),
            "revive" => Client.ResurgenceFortuneTower(FortuneTowerManager.FortuneTower_Gold),
            "leave" => Client.CompleteFortuneTower(FortuneTowerManager.FortuneTower_Claim),
            "draw" => Client.SingleLuckDraw("ticket"),
            "ten draws" => Client.TenTimesLuckDraw(),
            "gift" => Client.ClaimLuckDrawExtraRewards("5"),
            "exchange" => Client.ExchangeToken(pack, 1),
            _ => Client.BuyPowerup(card),
        };
    }
}
