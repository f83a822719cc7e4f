/*
 * Carries the style, action, caption and ordered elements of a popup's button to the component
 * that shows them. The With methods change this instance and return it, so calls can be chained.
 */
namespace Duskroll.Ui;

/// <summary>Content, style and action of a popup's button.</summary>
public sealed class PopUpButtonData(PopUpButtonData.StyleType style, Action? action, List<PopupDataElement>? elements)
{
    /// <summary>
    /// The cast selects the list constructor; a bare null would fit the params array equally well.
    /// </summary>
    public PopUpButtonData() : this(StyleType.OK, null, (List<PopupDataElement>?)null)
    {
    }

    public PopUpButtonData(StyleType style, Action? action, params PopupDataElement[] elements) : this(style, action, elements.ToList())
    {
    }

    /// <summary>Activity shows a discounted price beside the full one; Loss marks a destructive action.</summary>
    public enum StyleType { OK = 0, CANCEL = 1, Activity = 2, Loss = 3 }

    public Action? Action { get; private set; } = action;

    /// <summary>
    /// Null becomes an empty list; a list passed in is kept, not copied. For Activity, the first
    /// half is the current price and the second half the full one.
    /// </summary>
    public List<PopupDataElement> Elements { get; } = elements ?? [];

    public PopUpLabel? Caption { get; private set; }

    public StyleType Style { get; private set; } = style;

    public PopUpButtonData WithCaption(PopUpLabel caption)
    {
        Caption = caption;
        return this;
    }

    [Unused]
    public PopUpButtonData WithAction(Action action)
    {
        Action = action;
        return this;
    }

    [Unused]
    public PopUpButtonData WithStyle(StyleType style)
    {
        Style = style;
        return this;
    }
}
