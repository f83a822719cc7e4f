/*
 * Lists the regions as rows and carries a click through to the choice: `Show` refills the list
 * from `App.AvailableRegions`, each row gets `Selected` as its callback, and that tells the
 * listener, selects the region for the app and leaves the window.
 */
using Duskroll.Engine.Interface;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Server.Windows;

/// <summary>Choice of the region that hosts the player's battles, with their pings.</summary>
public sealed class RegionSelectWindow : Window
{
    private RowList<RegionItem> _content = null!;

    public Action<RegionPing>? FlagSelected { get; set; }

    public override void Show()
    {
        FillRegions(App.AvailableRegions);
        base.Show();
    }

    public void FillRegions(IReadOnlyList<RegionPing> regions)
    {
        // Emptied first, since each showing fills the list again.
        _content.Clear();
        foreach (var region in regions)
            _content.Add().Setup(region, Selected);
    }

    public void Selected(RegionPing region)
    {
        // The listener hears of the choice before `SelectServerRegion` is called.
        FlagSelected?.Invoke(region);
        App.SelectServerRegion(region);
        Back();
    }

    protected override void Build() => Children =
    [
        new WindowFrame(
            this, Texts.Region, new Label(Texts.RegionNote, Look.Note), _content = new RowList<RegionItem>(static () => new RegionItem())),
    ];
}
