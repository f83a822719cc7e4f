/*
 * Draws one card of the paint strip, with badges for paint in use or kept, a lock, a discount and
 * the time left. The constructor builds the badges once. Setup fills them from the paint and the
 * profile, and can run again on the same card for another paint. It also stores the picture and
 * the kind, which are what Paint later chooses its drawing by.
 */
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Shop;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Garage.Windows;

/// <summary>Card of a pattern or decal, or the option to wear none.</summary>
public sealed class CustomsListItem : ChoiceCard
{
    private static readonly PanelStyle _shade = new(new Color(0x12171C, 0), new Color(0x12171C, 0.96f));
    private static readonly PanelStyle _field = new(Look.Night.Fade(0.82f)) { Cut = 6 };

    private readonly Label _inUse = new(Texts.InUse, Look.Strong with { Size = 18, Weight = 700, Color = Look.Amber }) { Wraps = false };
    private readonly Panel _use;
    private readonly Panel _rank;
    private readonly Image _rankPicture = new() { Size = new(34), StopsPointer = false };
    private readonly Countdown _offer = new(Look.Strong with { Size = 18, Color = Look.Gold })
    {
        Anchor = Anchor.TopRight, Position = new(-12, -10), Wraps = false,
    };
    private Picture? _paint;
    private bool _isDecal;

    public CustomsListItem()
    {
        Size = new(170, 160);
        _use = new Panel(_field)
        {
            Anchor = Anchor.TopLeft, Position = new(10, -10), StopsPointer = false,
            Components = { new HorizontalLayout { Padding = new(9, 2) } }, Children = [_inUse],
        };
        _rank = new Panel(_field)
        {
            Anchor = Anchor.TopRight, Position = new(-8, -10), StopsPointer = false,
            Components = { new HorizontalLayout { Padding = new(4, 2), Spacing = -2, Stretch = false, Align = Anchor.Centre } },
            Children = [_rankPicture, new Image(Icons.Get("lock")) { Size = new(32), StopsPointer = false }],
        };
        foreach (var widget in (ReadOnlySpan<Widget>)[_use, _rank, _offer])
            Object.AddChild(widget.Object);
    }

    /// <summary>The pattern or decal; null for none.</summary>
    public TankCustomsData? Customs { get; private set; }

    /// <summary>
    /// A null custom is the choice to wear nothing: the null checks below give it the title for
    /// none and no note, lock, price or countdown.
    /// </summary>
    public void Setup(TankCustomsData? custom, LocalProfile profile, bool isWorn)
    {
        (Customs, _isDecal, _paint) = (custom, custom is TankDecalData, custom?.Thumbnail);
        Title = custom?.Title ?? Texts.None;
        Note = custom == null ? "" : Utils.CustomsEffectText(custom, upperCase: true);
        // Kept means that an unused item for this paint is in the consumable inventory. Being worn
        // comes first, so a paint that is both shows as in use.
        var isKept = custom != null && profile.ConsumableInventory.Any(item => item.itemId == custom.UniqueId);
        (_use.Active, _inUse.Text, _inUse.Color) = isWorn ? (true, Texts.InUse, Look.Amber) : (isKept, Texts.YouHaveOne, Look.Good);
        // Holds the rank only if it still stands in the way, so bought paint gets none.
        var lockedBy = custom != null && !custom.Bought && !profile.IsRankUnlocked(custom) ? custom.UnlockedRank : null;
        // Kept paint shows no lock, as it can be used already. Without a blocking rank, a locked
        // paint shows the lock alone.
        _rank.Active = !isKept && (lockedBy != null || (custom is { IsLock: true, Bought: false }));
        (_rankPicture.Picture, _rankPicture.Active) = (lockedBy?.Sprite, lockedBy != null);
        // A price is passed only for paint that is neither bought, locked nor held back by rank.
        Ribbon.ShowDiscount(
            custom is { Bought: false, IsLock: false } && lockedBy == null ? App.Store.GetPrice(custom.CreateItem()) : default);
        // Has to follow ShowDiscount: the mark for new paint appears only if the ribbon is still
        // empty.
        if (custom is { IsNew: true, Bought: false } && App.ActivityData.IsChristmasActivity && Ribbon.Text.Length == 0)
            Ribbon.Text = Texts.New;
        // Turns the time left into an end time on the server's clock: 2 hours left at 10:00 gives
        // 12:00. An expired offer has no positive ticks and gets null.
        _offer.Until = custom is { IsLimitedTimeOffer: true, Bought: false, RemainingTime: { Ticks: > 0 } left }
            ? App.ServerTime + left
            : null;
        Repaint();
    }

    protected override void Paint(Painter painter)
    {
        base.Paint(painter);
        if (_paint == null)
        {
            painter.Line(Rect.Centre + new Vector2(-24, 0), Rect.Centre + new Vector2(24, 48), 5, Look.Muted);
            return;
        }
        var inner = Rect.Inset(3);
        if (_isDecal)
        {
            // The decal is a centred square, 12 below the top edge: an inner height of 150 gives a
            // side of 84.
            var size = inner.Height * 0.56f;
            painter.Picture(new(inner.Centre.X - (size / 2), inner.Top - size - 12, size, size), _paint, Color.White);
            return;
        }
        // The pattern fills the card, so the shade is drawn after it, over the lower 62 percent.
        painter.PictureInCut(inner, 14, _paint, Color.White);
        painter.Panel(inner with { Height = inner.Height * 0.62f }, _shade);
    }
}
