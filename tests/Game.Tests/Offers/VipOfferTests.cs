/*
 * Checks that choosing something reserved for VIPs brings up the subscription pop-up, and that the
 * purchase opens it at once. Each test edits the player with Change, loads the result with Fetch,
 * uses the locked feature and leaves the payment to Buy. Buy also proves that client and server
 * agree about the new VIP time.
 */
using Duskroll.Battle.Entry.Windows;
using Duskroll.Crates.Windows;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Home;
using Duskroll.Offers.Windows;
using Duskroll.Tests.Ui;
using Duskroll.Ui.Widgets;
using static Duskroll.Crates.Windows.ChestItemUI.ChestState;

namespace Duskroll.Tests.Offers;

/// <summary>Features that require VIP lead to its offer, and are unlocked right after the purchase.</summary>
public sealed class VipOfferTests : WindowTest
{
    [Fact]
    public void AVipsPlaceForACrateIsHadAtOnce()
    {
        // The default date leaves the player without VIP, and the currency pays for the offer.
        // With each slot empty, the last place can only be closed for want of VIP.
        Change(static player =>
        {
            (player.User.finishedChestsTutorial, player.User.vipEndingDate, player.User.hardCurrency) = (true, default, 100_000);
            for (var i = 0; i < player.CrateSlots.Count; i++)
                player.CrateSlots[i] = null;
        });
        Fetch();
        var place = Open<ChestsController>().GetAllBelow<ChestItemUI>().Last();
        Assert.Equal(Premium, place.State);

        Press(place);
        Buy(Duskroll.Offers.Texts.OneMoreCrate);
        Assert.Equal(Empty, place.State);
    }

    [Fact]
    public void AModeThatAVipMayFightInIsHadAtOnce()
    {
        Change(player =>
        {
            (player.User.vipEndingDate, player.User.hardCurrency) = (default, 100_000);
            (player.User.levelId, player.User.totalBattles) = (Data.PlayerLevels[0].UniqueId, 0);
        });
        Fetch();
        // The lowest level and no battles leave some mode locked; First throws if none is.
        var mode = LevelListWindow.GetOffered().First(static mode => !Profile.IsPlayerLevelUnlocked(mode.ModeData));

        Manager.StartBattle.Fight(mode);
        Buy(mode.ModeData!.Title);
        Assert.True(Profile.IsPlayerLevelUnlocked(mode.ModeData));
    }

    /// <summary>
    /// The title tells which feature the pop-up was opened for, so an offer raised for another
    /// reason fails here.
    /// </summary>
    private void Buy(string title)
    {
        Frames(60, 0.1);
        var offer = Manager.Take<SubscriptionOfferPopUp>();
        Assert.True(Manager.IsOnTop(offer) && offer.GetAllBelow<Label>().Exists(label => label.ActiveInScene && label.Text == title));
        Press(offer.GetAllBelow<PriceButton>().First(static button => button.ActiveInScene));
        FramesUntil(() => !Manager.IsOnTop(offer));
        Assert.True(Profile.HasVip && Kept().vipEndingDate > App.ServerTime);
        AssertBothSidesAgree();
    }
}
