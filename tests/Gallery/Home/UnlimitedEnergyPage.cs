/*
 * Enables the campaign, with an end 2.4 days after the server's time, before it reads the offer
 * and gives the window a pack item made from it.
 */
using Duskroll.Fuel.Windows;
using Duskroll.Gallery.Windows;
using Duskroll.Home;

namespace Duskroll.Gallery.Home;

/// <summary>While free fuel is offered.</summary>
internal sealed class UnlimitedEnergyPage : WindowPage<UnlimitedEnergyWindow>
{
    protected override void Fill(UnlimitedEnergyWindow window)
    {
        var campaign = Host.Current.Get<UnlimitedEnergyController.Config>();
        (campaign.Enabled, campaign.EndDate) = (true, App.ServerTime.AddDays(2.4));
        window.Init(UnlimitedEnergyController.Offer!.CreatePackItem());
    }
}
