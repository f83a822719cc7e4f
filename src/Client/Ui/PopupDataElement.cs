namespace Duskroll.Ui;

/// <summary>A piece of a popup's button: a text or an icon.</summary>
public abstract class PopupDataElement
{
    public static implicit operator PopupDataElement(string text) => new PopUpStaticLabel(text);
}
