/*
 * Draws one LoadoutItem as a button, either narrow with the name below the card or wide with a
 * description beside it. The constructor fixes the layout, and Show fills in an item and may be
 * called again with another one. Dragging works on the item shown last: WantsDrag decides whether
 * a drag starts, then Carried and Dropped hand item and pointer to the owner.
 */
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Garage.Windows;

/// <summary>Tile of an item that can be equipped, with name and amount. It can be dragged to a slot. A wide one also tells what the item
/// does.</summary>
public sealed class LoadoutTile : Button, IDragChoice, IDrag, IDragEnd
{
    private static readonly ButtonStyle _clear = new(new(Color.Clear), Look.Ink);

    private readonly Label _group = new(Look.Caption) { Anchor = Anchor.TopLeft, Wraps = false };
    private readonly CardTile _card;
    private readonly Label _name;
    /// <summary>
    /// Null on narrow tiles, which have no room for a description.
    /// </summary>
    private readonly Label? _story;
    private readonly Image _tick = new(Icons.Get("in-use"))
    {
        Anchor = Anchor.BottomLeft, Position = new(4, 6), Size = new(30), StopsPointer = false,
    };
    private readonly Image _lock = new(Icons.Get("lock")) { Size = new(48), StopsPointer = false };

    private readonly TimeChip _until = new(isSmall: true) { Anchor = Anchor.BottomRight, Position = new(4, 6), Active = false };
    private readonly Ribbon _sale = new() { Anchor = Anchor.TopLeft, Position = new(-4, 4) };

    /// <summary>
    /// Null until the first Show. WantsDrag refuses a drag until then, which the drag handlers rely
    /// on.
    /// </summary>
    private LoadoutItem? _item;
    /// <summary>
    /// Kept for WantsDrag: a movement of (3, 5) drags only a selected tile, while (5, 3) drags
    /// either way.
    /// </summary>
    private bool _isChosen;

    public LoadoutTile(bool isWide = false) : base(_clear)
    {
        _card = isWide
            ? new CardTile(height: 124) { Anchor = Anchor.Left, Position = new(6, 0), StopsPointer = false }
            : new CardTile(height: 170) { Anchor = Anchor.Top, Position = new(0, -26), StopsPointer = false };
        _name = new Label(Look.Strong with { Size = isWide ? 22 : 18, LineHeight = 1 })
        {
            Anchor = Anchor.TopEdge, Margins = isWide ? new(114, 8, 6, 0) : new(-6, 202, -6, 0), Height = isWide ? 28 : 36,
            Align = isWide ? Anchor.TopLeft : Anchor.Top, Wraps = !isWide,
        };
        Children = [_group, _card, _name];
        _group.Active = !isWide;
        if (isWide)
            Object.AddChild((_story = new Label(Look.Small with { Size = 18, LineHeight = 1.15f })
            {
                // The left margin of 114 clears the card, and the top margin of 38 clears the
                // name, which ends at 8 + 28 = 36.
                Anchor = Anchor.Fill, Margins = new(114, 38, 6, 4), Align = Anchor.TopLeft,
            }).Object);
        // Children of the card rather than the tile, so that their anchors refer to the card's
        // corners in both layouts.
        _card.Object.AddChild(_sale.Object);
        _card.Object.AddChild(_tick.Object);
        _card.Object.AddChild(_lock.Object);
        _card.Object.AddChild(_until.Object);
    }

    /// <summary>Called while the tile is dragged; null disables dragging.</summary>
    public Action<LoadoutItem, PointerEvent>? Carried { get; init; }

    /// <summary>
    /// Called when a drag ends, wherever the pointer is; the receiver has to check whether it is
    /// over a slot.
    /// </summary>
    public Action<LoadoutItem, PointerEvent>? Dropped { get; init; }

    /// <summary>Vertical drags scroll the list, unless the tile is selected.</summary>
    public bool WantsDrag(Vector2 way) =>
        Carried != null && _item is { CanGoAlong: true } && (_isChosen || MathF.Abs(way.X) > MathF.Abs(way.Y));

    public void OnDrag(PointerEvent pointer) => Carried?.Invoke(_item!, pointer);

    public void OnDragEnd(PointerEvent pointer) => Dropped?.Invoke(_item!, pointer);

    /// <summary>
    /// Sets every part that depends on the item, even to empty values, so that a reused tile keeps
    /// nothing of its former item.
    /// </summary>
    public void Show(LoadoutItem item, bool isChosen)
    {
        (_item, _isChosen) = (item, isChosen);
        (_group.Text, _name.Text, _card.Picture) = (item.Group, item.Title, item.Picture);
        // No amount for the last one when it is equipped: a 0 beside the check mark would be misleading.
        (_card.Count, _card.IsChosen) = (item is { Count: 0, IsEquipped: true } ? null : item.Count, isChosen);
        // On a narrow tile the text isn't even built, as the assignment is skipped for null.
        _story?.Text = item.Kind.Length == 0 ? item.Description : $"<color=#EAF0F2>{item.Kind}</color>\n{item.Description}";
        _until.Until = item.Until;
        _sale.ShowDiscount(item.Saving);
        (_tick.Active, _lock.Active) = (item.IsEquipped, item.IsLocked);
        // An equipped last card is muted too: its count is 0, although the number itself is
        // hidden.
        _name.Color = item.Count == 0 || item.IsLocked ? Look.Muted : Look.Ink;
    }
}
