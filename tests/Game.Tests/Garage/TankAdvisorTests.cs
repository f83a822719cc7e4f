/*
 * Checks which advice TankAdvisor gives before a battle, and when. Tests shape the player with
 * Change and Fetch, then feed the advisor with InjectBattleStats and RecordRefuseAdvice, since
 * battles make advice due and refusals delay it. AdviseBeforeBattle is then asked directly, or
 * through ImprovementsAdvisor where the words of the pop-up matter. Money is often set to the
 * exact price of one tank, so that the expected suggestion can be paid.
 */
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Garage;
using Duskroll.Garage.Windows;
using Duskroll.Players.Records;
using Duskroll.Shop;
using Duskroll.Tests.Ui;

namespace Duskroll.Tests.Garage;

public sealed class TankAdvisorTests : WindowTest
{
    /// <summary>
    /// New for each case, so battles and refusals are counted from zero. Tests that go through
    /// ImprovementsAdvisor put this instance into Host first, so that the battles counted here
    /// apply there.
    /// </summary>
    private readonly TankAdvisor _advisor = new();

    /// <summary>The next tank for the test player, who owns an Ironwood.</summary>
    private static TankData Citadel => Find("Citadel");

    /// <summary>A finished part is mentioned at once, other advice after some battles. Each refusal makes the pause longer.</summary>
    [Fact]
    public void AdviceComesLessOftenToWhoRefusesIt()
    {
        EmptyWorkshop();
        Assert.Null(_advisor.AdviseBeforeBattle());
        var pauses = new List<int>();
        for (var i = 0; i < 4; i++)
        {
            var battles = 0;
            // Counts the battles until advice comes. Advice is refused within the condition, which
            // ends the loop. In the first round there is none after 0 battles and some after 1, so
            // 1 is noted; the refusals stretch the next pauses to 3, 6 and 12. The limit of 100
            // stops the loop if advice never comes.
            for (; battles < 100 && (_advisor.AdviseBeforeBattle() is not { } advice || !Refuse(advice)); battles++)
                _advisor.InjectBattleStats();
            pauses.Add(battles);
        }
        Assert.Equal([1, 3, 6, 12], pauses);

        // Returns true so that the refusal can be part of the loop's condition.
        bool Refuse(Advice advice)
        {
            _advisor.RecordRefuseAdvice(advice);
            return true;
        }
    }

    /// <summary>A tank is recommended once; after that comes the part with the lowest level.</summary>
    [Fact]
    public void AStrongerTankComesBeforeUpgrades()
    {
        EmptyWorkshop();
        _advisor.InjectBattleStats();
        var first = _advisor.AdviseBeforeBattle();
        Assert.Equal(Citadel, first?.Suggestion);
        // Asks 30 more times without a battle or a refusal between. The tank must not return, and
        // the last answer must be an upgrade.
        var advised = Enumerable.Range(0, 30).Select(_ => _advisor.AdviseBeforeBattle()!).ToList();
        Assert.DoesNotContain(first, advised);
        Assert.Equal(AdviseType.UpgradeBuy, advised[^1].Type);
    }

    /// <summary>The player doesn't own the tank yet, so the advice names its price.</summary>
    [Fact]
    public void WhoIsAdvisedATankReadsWhatItCosts()
    {
        EmptyWorkshop();
        Host.Put<ITankAdvisor>(_advisor);
        _advisor.InjectBattleStats();
        // True means that advice was shown, so its window can be read from the top of the manager.
        Assert.True(ImprovementsAdvisor.AdviseBeforeBattle(static () => { }));
        var told = Manager.Top!.Windows[0].GetAllBelow<Label>().Select(static label => label.Text).ToList();
        Assert.Contains("Citadel could be yours", told);
        Assert.Contains(
            told, static text => text.Contains($"{Citadel.BaseStoreInfo.SoftCurrency.Value:N0} silver", StringComparison.Ordinal));
    }

    /// <summary>The recommended tank has the same style of fighting: heavy tanks lead to heavy ones.</summary>
    [Theory]
    [InlineData("Gnat", "Finch")]
    [InlineData("Thistle", "Nettle")]
    [InlineData("Boulder", "Anvil")]
    public void TheNextTankFightsLikeHisOwn(string own, string next)
    {
        // The player gets exactly the price of the expected tank and no gold, so the suggestion is
        // within his means.
        var (tank, price) = (Find(own), Find(next).BaseStoreInfo.SoftCurrency.Value);
        Change(player =>
        {
            player.Orders.Clear();
            // Removes the tanks he had before the grant, so that the one granted is the only one
            // the advisor can compare with.
            player.User.duroz!.RemoveAll(_ => true);
            player.Grant(new Email.Annex { duroz = [tank.UniqueId] });
            (player.User.activeTankId, player.User.softCurrency, player.User.hardCurrency) = (tank.UniqueId, price, 0);
        });
        Fetch();
        _advisor.InjectBattleStats();
        // IsType fails on null as well, so missing advice is noticed here.
        Assert.Equal(next, Assert.IsType<TankData>(_advisor.AdviseBeforeBattle()?.Suggestion).Name);
    }

    /// <summary>A heavy tank has more power than a quicker one of the next tier, but whoever has just paid for that isn't sent
    /// back.</summary>
    [Fact]
    public void NobodyIsAdvisedATankOfATierHeHasLeft()
    {
        var (own, heavy) = (Find("Nettle"), Find("Boulder"));
        // Checks the premise: without more power in the heavy tank, the advisor would have no
        // reason to suggest it and the test would prove nothing.
        Assert.True(UIAttributes.MaxTankPower(heavy.CreateItem()) > UIAttributes.MaxTankPower(own.CreateItem()));
        Change(player =>
        {
            player.Orders.Clear();
            player.User.duroz!.RemoveAll(_ => true);
            player.Grant(new Email.Annex { duroz = [own.UniqueId] });
            (player.User.activeTankId, player.User.softCurrency, player.User.hardCurrency) =
                (own.UniqueId, heavy.BaseStoreInfo.SoftCurrency.Value, 0);
        });
        Fetch();
        _advisor.InjectBattleStats();
        Assert.Equal(AdviseType.UpgradeBuy, _advisor.AdviseBeforeBattle()?.Type);
    }

    /// <summary>Players whose tank is far too weak for their rank are led to a tank for VIPs. Others need more than its price.</summary>
    [Theory]
    [InlineData(true, "It costs 800 gold. Fully upgraded, it leaves all your tanks behind.")]
    [InlineData(false, "Only VIPs can drive it. Become one and take it out today.")]
    public void AWeakPlayerReadsWhatATankForVipsTakes(bool isVip, string told)
    {
        var (own, palisade) = (Find("Nettle"), Find("Palisade"));
        Change(player =>
        {
            player.Orders.Clear();
            player.User.duroz!.RemoveAll(_ => true);
            player.Grant(new Email.Annex { duroz = [own.UniqueId] });
            (player.User.rankId, player.User.totalScore) = (palisade.UnlockedRank!.UniqueId, palisade.UnlockedRank.ScoreNeeded);
            (player.User.activeTankId, player.User.vipEndingDate) = (own.UniqueId, isVip ? player.Now.AddDays(1) : null);
        });
        Fetch();
        Host.Put<ITankAdvisor>(_advisor);
        // Two refusals lengthen the pause to 6 battles, as AdviceComesLessOftenToWhoRefusesIt
        // measures. The 9 battles below are more than that, so advice is due again.
        for (var i = 0; i < 2; i++)
            _advisor.RecordRefuseAdvice(new(AdviseType.NewTank, own));
        for (var i = 0; i < 9; i++)
            _advisor.InjectBattleStats();
        Assert.True(ImprovementsAdvisor.AdviseBeforeBattle(static () => { }));
        var texts = Manager.Top!.Windows[0].GetAllBelow<Label>().Select(static label => label.Text).ToList();
        Assert.Contains("Palisade could be yours", texts);
        // The title is the same in both cases; this sentence is what depends on VIP status.
        Assert.Contains(told, texts);
    }

    /// <summary>Players without VIP couldn't buy it, even if they have the gold.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ATankForVipsIsAdvisedToVips(bool isVip)
    {
        var (own, bramble) = (Find("Nettle"), Find("Bramble Mk II"));
        // He has the exact price in gold and no silver, so VIP status alone separates the two
        // cases.
        Change(player =>
        {
            player.Orders.Clear();
            player.User.duroz!.RemoveAll(_ => true);
            player.Grant(new Email.Annex { duroz = [own.UniqueId] });
            (player.User.activeTankId, player.User.softCurrency, player.User.hardCurrency) =
                (own.UniqueId, 0, bramble.BaseStoreInfo.HardCurrency.Value);
            player.User.vipEndingDate = isVip ? player.Now.AddDays(1) : null;
        });
        Fetch();
        _advisor.InjectBattleStats();
        // For others the suggestion must be null, which holds if there is no advice or if the
        // advice suggests nothing.
        Assert.Equal(isVip ? bramble : null, _advisor.AdviseBeforeBattle()?.Suggestion);
    }

    /// <summary>Some decals are only given as a prize, and some cost gold, which this store doesn't sell.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1_000_000)]
    public void OnlyADecalThatIsSoldIsAdvised(int money)
    {
        var own = Find("Dustdevil");
        Change(player =>
        {
            player.Orders.Clear();
            player.User.duroz!.RemoveAll(_ => true);
            player.Grant(new Email.Annex { duroz = [own.UniqueId] });
            // Adds the difference, so the total lands exactly on the score that the rank needs.
            player.AddScore(Data.Ranks.First(static rank => rank.Name == "Brigadier").ScoreNeeded - player.User.totalScore);
            player.Rent(Data.Patterns[0]);
            (player.User.activeTankId, player.User.activeDecalId) = (own.UniqueId, default);
            player.User.softCurrency = player.User.hardCurrency = money;
        });
        Fetch();
        _advisor.InjectBattleStats();
        for (var i = 0; i < 2; i++)
            _advisor.RecordRefuseAdvice(new(AdviseType.NewTank, own));
        for (var i = 0; i < 9; i++)
            _advisor.InjectBattleStats();
        var decal = Assert.IsType<TankDecalData>(_advisor.AdviseBeforeBattle()?.Suggestion);
        Assert.False(decal.IsLock, decal.Name);
        // With money the first half is true and the price isn't looked at. With none, the decal
        // must have a price in silver, even though he can't pay it yet.
        Assert.True(money > 0 || decal.BaseStoreInfo.SoftCurrency.HasValue, decal.Name);
    }

    /// <summary>
    /// No battle is counted here: a finished part is named at once, and the refusal alone silences
    /// the advisor.
    /// </summary>
    [Fact]
    public void AFinishedPartIsNamedUntilItIsRefused()
    {
        // Relies on the test player having exactly one order for an upgrade; Single fails
        // otherwise.
        var order = Profile.Orders.Single(order => order.Buyable is TankData.Item.BuyablePartUpgrade);
        // Moves the clock by the time that is left, so the delivery is due now. The frames below
        // let the order change its state.
        Time.Offset += order.DeliverTime!.Value - App.ServerTime;
        Frames(5, 0.02);
        Assert.Equal(Store.OrderState.Delivered, order.State);
        var advice = _advisor.AdviseBeforeBattle();
        Assert.Equal((AdviseType.UpgradeClaim, order.Buyable), (advice!.Type, advice.Suggestion));
        _advisor.RecordRefuseAdvice(advice);
        Assert.Null(_advisor.AdviseBeforeBattle());
    }

    private static TankData Find(string name) => GameData.Current.Tanks.First(tank => tank.Name == name);

    /// <summary>
    /// Clears the orders, so no part is about to be finished, and gives exactly the silver that
    /// Citadel costs. Fetch comes last, as Profile has to learn of both.
    /// </summary>
    private void EmptyWorkshop()
    {
        var price = Citadel.BaseStoreInfo.SoftCurrency.Value;
        Change(player =>
        {
            player.Orders.Clear();
            player.User.softCurrency = price;
        });
        Fetch();
    }
}
