using Duskroll.Engine.Interface;
using Duskroll.Shop;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Gallery.Widgets;

/// <summary>Rows that say something, tables with thousands of them, and what stands there when there are none.</summary>
public sealed class RowsPage : WidgetsPage
{
    private static readonly TableColumn[] _columns =
        [TableColumn.OfNumbers("", 60), new("", 64), new("Name"), new("Legion", 200), TableColumn.OfNumbers("Score", 120)];

    public override string Name => "widgets/rows";

    protected override IEnumerable<Widget> Make()
    {
        yield return Plate(new(40, -40), new(860, 1000), "InfoRow, Stepper, EmptyNote",
            new InfoRow("All sound", "", new Toggle { IsOn = true }) { Icon = Icons.Get("network") },
            MakeMission(10, new SmallButton("Collect", Look.Claim)),
            MakeMission(4, new SmallButton("Go")),
            new InfoRow("Thank you for waiting", "Today", new Amount(Store.Currency.Hard, 10)) { IsChosen = true },
            Line(
                new CardTile(new("cards/airstrike")) { Count = 3 },
                new CardTile(new("cards/shield")) { IsChosen = true },
                new CardTile(new("cards/cloak")) { Count = 0 },
                new CardTile(), new Fact("Kills", "196"), new Fact("Accuracy", "63.4%")),
            Line(new Stepper("Ask first", "Everybody", "Nobody"), new Stepper("Corporal") { Interactable = false }),
            new EmptyNote("No post today.", "To the events"));
        var table = new Table<int>(_columns, static (row, place) =>
        {
            row.Show(
                $"{place}",
                "",
                place == 5 ? "Sergeant Mara" : $"Driver {place}",
                place % 2 == 0 ? "Iron Hedgehogs" : "Night Column",
                $"{12000 - (place * 7):N0}");
            row.Show(1, new($"ranks/{1 + (place % 20):00}"));
            row.IsMarked = place == 5;
            row.Edge = place % 2 == 0 ? Look.Enemy : Look.Ally;
        })
        { Items = [.. Enumerable.Range(1, 5000)], Grow = 1 };
        var tabs = TabBar.OfWords(new Tab("This war", table), new Tab("Members") { Badge = { Count = 2 } }, new Tab("Legion battles"));
        tabs.Pages.Grow = 1;
        table.Anchor = Anchor.Fill;
        var war = new VersusBar { Size = new(880, 22) };
        war.Show(412, 300);
        yield return Plate(new(940, -40), new(940, 1000), "VersusBar, TabBar.OfWords, Table", war, tabs, tabs.Pages);
    }

    private static InfoRow MakeMission(int done, Widget button)
    {
        var row = new InfoRow("Destroy <color=#FFBE55>10</color> enemy tanks", "", new Amount(Store.Currency.Soft, 400), button)
        {
            Icon = Icons.Get("kills"), IsReady = done == 10, Height = 112,
        };
        row.ShowProgress(done, 10);
        return row;
    }
}
