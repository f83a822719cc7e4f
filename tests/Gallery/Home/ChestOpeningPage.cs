using Duskroll.Crates.Windows;
using Duskroll.Gallery.Windows;
using Duskroll.Home;

namespace Duskroll.Gallery.Home;

/// <summary>A crate that waits while another one is being opened.</summary>
internal sealed class ChestOpeningPage : WindowPage<ChestOpeningPopUp>
{
    protected override void Fill(ChestOpeningPopUp window) => window.Init(3);
}
