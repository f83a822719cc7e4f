/*
 * Shows the free fuel offer on the home screen only while UnlimitedEnergyController finds the
 * campaign active for this player, with a countdown to its end; a click opens the controller's
 * window.
 */
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Ui;

namespace Duskroll.Fuel.Windows;

/// <summary>Opens the offer for free fuel while it is available.</summary>
[HomePart(HomeEdge.OfferStrip, 60)]
public sealed class FreeFuelButton() : HomeButton("free-fuel", Texts.FreeFuel)
{
    public override bool IsThere => UnlimitedEnergyController.IsActive();

    protected override void Refresh(LocalProfile profile) =>
        (Reason, Time.Until) = (Ui.Texts.AboutFreeFuel, UnlimitedEnergyController.ExpirationDate);

    protected override void Open(ScreenManager menus) => UnlimitedEnergyController.ShowWindow();
}
