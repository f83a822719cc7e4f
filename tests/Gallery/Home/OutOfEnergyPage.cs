using Duskroll.Gallery.Windows;
using Duskroll.Home;
using Duskroll.Players;

namespace Duskroll.Gallery.Home;

/// After too many battles.
internal sealed class OutOfEnergyPage : WindowPage<OutOfEnergy>
{
    protected override void Fill(OutOfEnergy window) => App.UserProfile!.Energy = 0;
}
