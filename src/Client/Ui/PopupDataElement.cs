namespace Duskroll.Ui;

/// A piece of a popup's button: a text or an icon.
public abstract class PopupDataElement
{
    public static implicit operator PopupDataElement(string text) => new PopUpStaticLabel(text);
}
