/*
 * Checks when the unlimited energy campaign counts as active, with the player's battles, the end
 * of the free energy and the campaign's dates all set relative to server time.
 */
using Duskroll.Fuel.Windows;
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Tests.Ui;

namespace Duskroll.Tests.Fuel;

public sealed class UnlimitedEnergyTests : WindowTest
{
    /// <summary>Offered only during the campaign, to experienced players, and not while fuel is free already.</summary>
    [Theory]
    [InlineData(6, 0, 1, 0, true)]
    [InlineData(5, 0, 1, 0, false)]
    [InlineData(6, 1, 2, 0, false)]
    [InlineData(6, -2, -1, 0, false)]
    [InlineData(6, 0, 1, 1, false)]
    public void TheOfferComesAndGoesByItself(int battles, int starts, int ends, int freeFor, bool isOffered)
    {
        var (player, now) = (App.UserProfile!, App.ServerTime);
        player.Stats = player.Stats with { Battles = battles };
        // With freeFor 0 the free energy ends right now and doesn't block the offer; with 1 it
        // lasts another day and does.
        player.FreeEnergyEndingDate = now.AddDays(freeFor);
        var campaign = Host.Get<UnlimitedEnergyController.Config>();
        Assert.False(UnlimitedEnergyController.IsActive());
        (campaign.Enabled, campaign.StartDate, campaign.EndDate) = (true, now.AddDays(starts), now.AddDays(ends));
        Assert.Equal(isOffered, UnlimitedEnergyController.IsActive());
    }
}
