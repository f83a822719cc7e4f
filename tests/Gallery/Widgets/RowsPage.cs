/*
 * Shows information rows, card tiles, steppers and an empty note in one plate, and a versus bar
 * with word tabs in another. Make builds both plates, with MakeMission supplying the mission rows;
 * the tab bar and the versus bar are made first, because they are set up further before they are
 * placed.
 */
using Duskroll.Engine.Interface;
using Duskroll.Shop;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Gallery.Widgets;

/// <summary>Rows with information, and the placeholders for empty lists.</summary>
public sealed class RowsPage : WidgetsPage
{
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
        var tabs = TabBar.OfWords(new Tab("This war"), new Tab("Members") { Badge = { Count = 2 } }, new Tab("Legion battles"));
        // The pages are a widget apart from the bar and must be added to the plate too, as is done
        // below.
        tabs.Pages.Grow = 1;
        var war = new VersusBar { Size = new(880, 22) };
        war.Show(412, 300);
        yield return Plate(new(940, -40), new(940, 1000), "VersusBar, TabBar.OfWords", war, tabs, tabs.Pages);
    }

    /// <summary>
    /// The target of 10 is fixed in both texts, and the count isn't compared with it: the caller
    /// picks the fitting button, Collect for 10 and Go for 4.
    /// </summary>
    private static InfoRow MakeMission(int done, Widget button) => new(
        "Destroy <color=#FFBE55>10</color> enemy tanks", $"{done} / 10", new Amount(Store.Currency.Soft, 400), button)
    {
        Icon = Icons.Get("kills"), Height = 112,
    };
}
