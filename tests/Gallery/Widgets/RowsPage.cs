using Duskroll.Engine.Interface;
using Duskroll.Shop;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Gallery.Widgets;

/// Rows that say something, tables with thousands of them, and what stands there when there are none.
public sealed class RowsPage : WidgetsPage
{
    private static readonly TableColumn[] _columns =
        [TableColumn.OfNumbers("", 60), new("", 64), new("Name"), new("Legion", 200), TableColumn.OfNumbers("Score", 120)];

    public override string Name => "widgets/rows";

    protected override IEnumerable<Widget> Make()
    {
        yield return Plate(new(40, -40), new(860, 1000), "InfoRow, Stepper, EmptyNote",
            new InfoRow("All sound", "", new Toggle { IsOn = true }) { Icon = Icons.Get("network") },
            new InfoRow("Language", "", new Label("English", Look.Strong), InfoRow.MakeArrow()) { Icon = Icons.Get("chat") },
            new InfoRow("Destroy 10 enemy tanks", "10 / 10", new Amount(Store.Currency.Soft, 400), new SmallButton("Collect", Look.Claim)) { Icon = Icons.Get("kills"), IsReady = true, Height = 110 },
            new InfoRow("Thank you for waiting", "Today", new Amount(Store.Currency.Hard, 10)) { IsChosen = true },
            Line(new Stepper("Ask first", "Everybody", "Nobody"), new Stepper("Corporal") { Interactable = false }),
            new EmptyNote("No post today.\nLetters come when something has happened.", "To the events"));
        var table = new Table<int>(_columns, static (row, place) =>
        {
            row.Show($"{place}", "", place == 5 ? "Sergeant Mara" : $"Driver {place}", place % 2 == 0 ? "Iron Hedgehogs" : "Night Column", $"{12000 - (place * 7):N0}");
            row.IsMarked = place == 5;
            row.Edge = place % 2 == 0 ? Look.Enemy : Look.Ally;
        })
        { Items = [.. Enumerable.Range(1, 5000)], Grow = 1 };
        var tabs = TabBar.OfWords(new Tab("This war", table), new Tab("Members") { Badge = { Count = 2 } }, new Tab("Legion battles"));
        tabs.Pages.Grow = 1;
        table.Anchor = Anchor.Fill;
        yield return Plate(new(940, -40), new(940, 1000), "TabBar.OfWords, Table", tabs, tabs.Pages);
    }
}
