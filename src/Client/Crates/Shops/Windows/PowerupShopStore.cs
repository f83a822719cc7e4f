/*
 * Shows the daily cards from PowerupShopManager, or a waiting text while there are none. Refresh
 * sorts them, gives the first to the large item and the others to the scrolling grid, and keeps
 * the countdown as the grid's last cell. OnEnabled asks the manager to load when it has not done
 * so yet. The constructor builds all widgets, and OnResized only adapts the cell size.
 */
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Crates.Shops.Windows;

/// <summary>Store page with the daily cards and the time until the next ones. The rarest card is shown large, with its
/// description.</summary>
public sealed class PowerupShopStore : ProfileWidget
{
    private const float LargeWidth = 572;
    private const float Gap = 20;
    private const int Columns = 3;

    private readonly PowerupStoreListItem _first = new(isLarge: true) { Anchor = Anchor.LeftEdge, Width = LargeWidth };
    private readonly GridLayout _grid = new() { Spacing = new(Gap), Align = Anchor.TopLeft };
    private readonly RowList<PowerupStoreListItem> _cards;
    private readonly Panel _clock;
    private readonly Countdown _remainingTimeLabel = new(Look.Value with { Size = 40, Weight = 800 })
    {
        Position = new(0, -20), Size = new(330, 52), Align = Anchor.Centre, Wraps = false,
    };
    private readonly Label _wait = new(Texts.OneMoment, Look.Heading) { Wraps = false };

    public PowerupShopStore()
    {
        Anchor = Anchor.Fill;
        _clock = new Panel(new PanelStyle(Look.Night.Fade(0.7f)) { Cut = Look.Cut, Border = 2, BorderColor = Look.Raised })
        {
            Children =
            [
                new Image(Icons.Get("time")) { Position = new(0, 76), Size = new(104), Color = Look.Ally, StopsPointer = false },
                _remainingTimeLabel,
                new Label(Texts.NewCardsCome, Look.Small with { Size = 21 })
                {
                    Position = new(0, -66), Size = new(330, 32), Align = Anchor.Centre, Wraps = false,
                },
            ],
        };
        _cards = new RowList<PowerupStoreListItem>(static () => new PowerupStoreListItem(), _grid);
        // The countdown is put among the grid's children directly, not as an item of the list, so
        // it takes up a cell without being a card.
        _cards.Object.AddChild(_clock.Object);
        Children =
        [
            _wait, _first,
            new ScrollView
            {
                Anchor = Anchor.Fill, Margins = new(LargeWidth + Gap, 0, 0, 0), Horizontal = true, Vertical = false, HasBar = false,
                Content = _cards,
            },
        ];
    }

    private static PowerupShopManager Manager => App.PowerupShopManager;

    /// <summary>
    /// Opening the page counts as seeing the new cards, so the flag is cleared here. A sync is
    /// forced only when nothing has been loaded.
    /// </summary>
    protected override void OnEnabled()
    {
        base.OnEnabled();
        Manager.HasNewCards = false;
        if (!Manager.HasLoaded)
            Manager.Sync(force: true);
    }

    /// <summary>
    /// Three gaps are taken off: one beside the large card and two between the three columns. A
    /// page 1880 wide gives (1880 - 572 - 60) / 3 = 416.
    /// </summary>
    protected override void OnResized() => _grid.CellSize = new((Width - LargeWidth - (Columns * Gap)) / Columns, (Height - Gap) / 2);

    protected override void Refresh(LocalProfile profile)
    {
        // Rarest first, which decides the large card. Equal rarities are sorted by name with an
        // ordinal comparison, so the order does not change between refreshes or with the device's
        // language.
        List<PowerUpCardData.Item> cards = [.. Manager.Items.OrderByDescending(static card => card.Data.CardRarity)
            .ThenBy(static card => card.Name, StringComparer.Ordinal)];
        (_first.Active, _wait.Active, _clock.Active) = (cards.Count > 0, cards.Count == 0, cards.Count > 0);
        // Leaves the waiting text on display and keeps cards[0] from being read on an empty list.
        if (cards.Count == 0)
            return;
        _first.Setup(cards[0], profile);
        // The others stand in two rows, with the countdown last.
        _grid.Columns = (cards.Count + 1) / 2;
        _cards.Show(cards.Skip(1).ToList(), (item, card) => item.Setup(card, profile));
        // Show may have added rows after the countdown, so it is moved to the end again.
        _clock.Object.SiblingIndex = int.MaxValue;
        _remainingTimeLabel.Until = Manager.UpdateDate;
    }
}
