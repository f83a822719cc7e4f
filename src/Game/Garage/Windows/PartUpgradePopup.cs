using Duskroll.Engine.Interface;

namespace Duskroll.Garage.Windows;

/// Asks whether a part is to be upgraded, and how it is paid for.
public sealed partial class PartUpgradePopup : Widget
{
    public Action? Cancelled { get; set; }

    public Action? Bought { get; set; }

    /// Pays gold to have it at once.
    public Action? BoughtNow { get; set; }

    public void Show(string explanation, string price, string priceNow)
    {
        _explanation.Text = explanation;
        (_buy.Text, _buyNow.Text) = (price, priceNow);
    }

    /// Adds a value that changes: what it is now, and what it will be.
    public void AddRow(string name, string now, string then, Color color) => _rows.Object.AddChild(MakeRow(name, now, then, color).Object);
}
