/*
 * Presents one Sale in an OfferFrame and leads the player to it. SetUp stores the sale, picks the
 * model and calls Refresh, which writes the texts, examples and button for a running or an ended
 * sale. OnFrame watches for the moment when the sale starts or ends and refreshes then. GoThere
 * closes the window and follows the sale if it was still running.
 */
using Duskroll.Battle.View;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Models;
using Duskroll.Engine.Text;
using Duskroll.Players;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Offers.Windows;

/// <summary>Announces a discount: the percentage is shown large, with a 3D model and examples.</summary>
public sealed class SaleWindow : ProfileWindow
{
    private static readonly TextStyle _number = Look.Value with { Size = 190, Weight = 900, Shadow = new(0, 8) };

    /// <summary>
    /// Null until SetUp. Build doesn't need it, and OnFrame and Refresh skip their work on the sale
    /// until it is set.
    /// </summary>
    private Sale? _sale;
    private OfferFrame _frame = null!;
    private Label _saving = null!;
    private ModelView _thing = null!;
    private RowList<SaleExampleTile> _examples = null!;
    private SmallButton _go = null!;

    public void SetUp(Sale sale)
    {
        _sale = sale;
        _thing.Model = sale.Thing?.Invoke(Host.Get<ModelKit>());
        // A sale without a model of its own shows the player's tank, wearing the sale's paint if
        // there is one.
        if (_thing.Model == null)
        {
            _thing.ShowOwnTank();
            if (sale.Paint is { } paint)
                _thing.Object.GetBelow<TankVisualCustoms>()?.ApplyPattern(paint.CreatePatternItem());
        }
        Refresh();
    }

    protected override void Build() => Children =
    [
        _frame = new OfferFrame(this, "")
        {
            Stage =
            {
                Children =
                [
                    _thing = new ModelView
                    {
                        Anchor = Anchor.RightEdge, Margins = default, Width = 740, StandsBelow = true, Yaw = 128, Pitch = 8, CanTurn = true,
                    },
                    _saving = new Label(_number)
                    {
                        Anchor = Anchor.Left, Position = new(6, 0), Size = new(680, 240), Wraps = false, StopsPointer = false,
                    },
                ],
            },
            Contents =
            {
                Children =
                [
                    _examples = new RowList<SaleExampleTile>(static () => new SaleExampleTile(), new HorizontalLayout { Spacing = 16 }),
                ],
            },
            Actions = { Children = [_go = new SmallButton("", Look.Main) { Size = new(520, 94), Clicked = GoThere }] },
        },
    ];

    protected override void OnFrame()
    {
        base.OnFrame();
        // Equal values mean that the frame and the sale disagree, since one says "over" and the
        // other "on". Refresh sets IsOver to the opposite of IsOn, so this runs once per change
        // and not on every frame.
        if (_sale != null && _frame.IsOver == _sale.IsOn())
            Refresh();
    }

    protected override void Refresh(LocalProfile profile)
    {
        if (_sale is not { } sale)
            return;
        _frame.IsOver = !sale.IsOn();
        (_frame.Title, _frame.Note, _frame.Time.Until) =
            (sale.Title, _frame.IsOver ? Texts.IsOver : sale.Note, _frame.IsOver ? null : sale.End);
        // Times of 0 means a discount, shown as a minus and the percentage Off. A whole factor
        // such as 2 is shown as ×2, while 1.5 becomes a plus and the percentage for 0.5.
        _saving.Text = sale.Times == 0 ? $"−{Wording.Percent(sale.Off)}"
            : sale.Times % 1 == 0 ? $"×{sale.Times:0}"
            : $"+{Wording.Percent(sale.Times - 1)}";
        // An ended sale passes an empty list, so that no reduced prices stay on display.
        _examples.Show(_frame.IsOver ? [] : sale.Examples, static (tile, example) => tile.Show(example));
        (_go.Text, _go.Style) = _frame.IsOver ? (Texts.Close, Look.Plain) : (sale.Verb, Look.Main);
    }

    private void GoThere()
    {
        // Read before closing, so that the action matches the label that the player pressed:
        // "Close" only closes, even if the sale has just changed.
        var isOver = _frame.IsOver;
        Back();
        if (!isOver && App.ScreenManager is { } menus)
            _sale!.Go(menus);
    }
}

/// <summary>A reduced item: picture, name, old and new price.</summary>
public sealed class SaleExampleTile : Panel
{
    private readonly Image _picture = new() { Anchor = Anchor.Left, Position = new(14, 0), Size = new(108, 90), StopsPointer = false };
    private readonly Label _title = new(Look.Strong) { Anchor = Anchor.TopEdge, Margins = new(142, 16, 14, 0), Height = 36, Wraps = false };
    private readonly PriceTag _price = new(26) { Anchor = Anchor.BottomLeft, Position = new(142, 12), Height = 46 };

    /// <summary>
    /// Tiles start empty because the row list makes them without an example. Show fills them
    /// afterwards.
    /// </summary>
    public SaleExampleTile() : base(Look.Plate)
    {
        Size = new(420, 118);
        Children = [_picture, _title, _price];
    }

    public void Show(SaleExample example)
    {
        (_picture.Picture, _title.Text) = (example.Picture, example.Title);
        example.Price.Show(_price);
    }
}
