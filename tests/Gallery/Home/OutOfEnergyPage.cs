/*
 * Sets the player's energy to 0 and leaves the window itself as it is.
 */
using Duskroll.Fuel.Windows;
using Duskroll.Gallery.Windows;
using Duskroll.Home;
using Duskroll.Players;

namespace Duskroll.Gallery.Home;

/// <summary>After too many battles.</summary>
internal sealed class OutOfEnergyPage : WindowPage<OutOfEnergy>
{
    protected override void Fill(OutOfEnergy window) => App.UserProfile!.Energy = 0;
}
