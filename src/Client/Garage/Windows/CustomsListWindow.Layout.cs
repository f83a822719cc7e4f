/*
 * Builds the widgets of the paint window and connects them: a press on a tab runs ShowKind, and a
 * choice in the strip runs Select. The fields are null until Build has run, so the methods that
 * fill them depend on it.
 */
using Duskroll.Engine.Interface;
using Duskroll.Ui.Widgets;

namespace Duskroll.Garage.Windows;

public sealed partial class CustomsListWindow
{
    private ScreenBar _bar = null!;
    /// <summary>
    /// The order of the tabs carries meaning: ShowsDecals takes index 1 as decals, and ShowCustom
    /// opens tabs by the same numbers.
    /// </summary>
    private TabBar _kinds = null!;
    private ChoiceStrip<CustomsListItem> _strip = null!;
    private Label _kind = null!;
    private Label _name = null!;
    private Label _effect = null!;
    /// <summary>
    /// Closes the list of attributes, so ShowDetails hides it when no paint is selected.
    /// </summary>
    private Divider _end = null!;

    protected override void Build()
    {
        BuyRegion.BuyText = Texts.Paint;
        Children =
        [
            _bar = new ScreenBar(this, Texts.Paint, Purse.Silver, Purse.Gold),
            MakePanel(
                _kind = new Label(Look.Caption) { Anchor = Anchor.TopEdge, Margins = new(30, 28, 30, 0), Height = 26 },
                _name = new Label(Look.Heading with { Size = 50, Capitals = true })
                {
                    Anchor = Anchor.TopEdge, Margins = new(30, 58, 30, 0), Height = 60, Wraps = false,
                },
                _effect = new Label(Look.Strong with { Size = 21, Color = Look.Good })
                {
                    Anchor = Anchor.TopEdge, Margins = new(30, 118, 30, 0), Height = 30, Wraps = false,
                },
                new Divider { Anchor = Anchor.TopEdge, Margins = new(30, 160, 30, 0), Height = 2 },
                Attributes,
                _end = new Divider { Anchor = Anchor.TopEdge, Margins = new(30, 545, 30, 0), Height = 2 }),
            _kinds = new TabBar(new Tab(Texts.Patterns) { Width = 186 }, new Tab(Texts.Decals) { Width = 186 })
            {
                // The strip has a bottom margin of 40 and a height of 180, so 219 puts the tabs
                // right at its upper edge.
                Anchor = Anchor.BottomLeft, Position = new(40, 219), Spacing = 8, Changed = _ => ShowKind(),
            },
            _strip = new ChoiceStrip<CustomsListItem>(() => new CustomsListItem(), PanelsWidth) { Chosen = Select },
            BuyRegion,
        ];
    }
}
