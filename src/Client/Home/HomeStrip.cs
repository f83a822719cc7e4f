using Duskroll.Engine.Animation;
using Duskroll.Engine.Interface;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Home;

/// <summary>A row of tiles that opens from a tile of the home screen to the left, over the dimmed screen. A click outside closes
/// it.</summary>
public abstract class HomeStrip : Window
{
    private const int MaxTilesWithoutArrows = 6;
    private const float TileWidth = 230;
    private const float Gap = 10;
    private const float Edge = 18;
    private const float ArrowWidth = 42;

    /// <summary>Scroll speed of the arrows: moves the row by half of its visible width.</summary>
    private const float FlingSpeed = 2200;

    /// <summary>Distance from the right edge, and minimum distance from the top.</summary>
    private const float Right = 396;
    private const float Top = 140;

    private const float UnfoldTime = 0.2f;
    private const float TileDelay = 0.03f;
    private const float TileTime = 0.12f;

    private readonly HomeParts _tiles;
    private readonly HomeButton _opener;
    private readonly float _tileHeight;
    private Panel _strip = null!;
    private ScrollView _view = null!;
    private HorizontalLayout _row = null!;
    private Button _back = null!;
    private Button _on = null!;
    private HomeButton? _from;
    private float _time;

    /// <summary><paramref name="opener"/> is a copy of the tile that opens the strip; it forms the strip's highlighted end.</summary>
    private protected HomeStrip(HomeEdge edge, HomeButton opener)
    {
        _tiles = new(edge);
        _tileHeight = HomeButton.SizeAt(edge).Y;
        _strip.Height = _tileHeight + (2 * Edge);
        _opener = opener;
        _opener.Style = new(Look.ChosenPlate, Look.Ink);
        _opener.Clicked = Back;
        Object.AddChild(_opener.Object);
        _tiles.On(_row);
    }

    internal HomeParts Tiles => _tiles;

    /// <summary>Opens the strip. With a single tile it activates that one instead.</summary>
    internal void Unfold(HomeButton opener)
    {
        if (_tiles.Update() == 1)
        {
            (_tiles.First as Button)?.Click();
            return;
        }
        _tiles.Sort();
        _view.ScrollPosition = new(0, 1);
        App.ScreenManager?.AppendWindow(this);
        (_from, _time) = (opener, 0);
        Fit();
    }

    protected override Animator? MakeMotion() => WindowMotion.Slide(this, default);

    protected override void Build() => Children =
    [
        new Button(new ButtonStyle(new(Color.Clear), Look.Ink))
        {
            Anchor = Anchor.Fill, Margins = new(-100), Shines = false, Clicked = Back,
        },
        _strip = new Panel(Look.MarkedPlate)
        {
            Anchor = Anchor.TopRight, Masks = true, StopsPointer = true, Children =
            [
                _view = new ScrollView
                {
                    Anchor = Anchor.Fill, Horizontal = true, Vertical = false, HasBar = false,
                    Content = _row = new HorizontalLayout { Padding = new(Edge), Spacing = Gap, Align = Anchor.Left, Stretch = false },
                },
                _back = MakeArrow(Anchor.LeftEdge, 180, -1),
                _on = MakeArrow(Anchor.RightEdge, 0, 1),
            ],
        },
    ];

    protected override void OnFrame()
    {
        _tiles.Update();
        _time += Clock.UnscaledDelta;
        Fit();
    }

    private Button MakeArrow(Anchor edge, float angle, int way) => new(Look.Icon)
    {
        Anchor = edge, Width = ArrowWidth, Clicked = () => Scroll(way), Active = false,
        Children = [new Image(Icons.Get("next")) { Size = new(30), Angle = angle, StopsPointer = false }],
    };

    /// <summary>Aligns the highlighted end with the tile that opened the strip, since that moves with the window's size.</summary>
    private void AlignTo(HomeButton opener)
    {
        var low = Placement.Locate(opener).Min;
        (_opener.Anchor, _opener.Pivot, _opener.Position) = (Anchor.BottomLeft, Vector2.Zero, low - Rect.Min);
        _strip.Position = new(-Right, MathF.Min(low.Y - Gap + _tileHeight + (2 * Edge) - Rect.Top, -Top));
    }

    /// <summary>Sets the width to fit the tiles, animated from the right.</summary>
    private void Fit()
    {
        if (_from.Exists())
            AlignTo(_from);
        var hasArrows = _tiles.Count > MaxTilesWithoutArrows;
        var shown = Math.Min(_tiles.Count, MaxTilesWithoutArrows);
        var (arrows, edge) = hasArrows ? (ArrowWidth, 0f) : (0f, Edge);
        var width = MathF.Min((2 * (edge + arrows)) + (shown * (TileWidth + Gap)) - Gap, Rect.Width - Right - Gap);
        var open = Maths.Clamp01(_time / UnfoldTime);
        _strip.Width = width * open * (2 - open);
        if (_back.Active != hasArrows)
        {
            (_back.Active, _on.Active) = (hasArrows, hasArrows);
            _view.Margins = new(arrows, 0);
            _row.Padding = new(edge, Edge);
        }
        var index = 0;
        // Tiles appear one after the other, from the opener on.
        for (var i = _tiles.Widgets.Count - 1; i >= 0; i--)
        {
            if (_tiles.Widgets[i] is { Active: true } tile)
                tile.Alpha = Maths.Clamp01((_time - (TileDelay * index++)) / TileTime);
        }
    }

    private void Scroll(int way) => _view.Velocity = new(-way * FlingSpeed, 0);
}

/// <summary>The strip of current events.</summary>
public sealed class EventStrip() : HomeStrip(HomeEdge.EventStrip, new EventsButton());

/// <summary>The strip of offers.</summary>
public sealed class OfferStrip() : HomeStrip(HomeEdge.OfferStrip, new OffersButton());
