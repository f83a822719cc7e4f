namespace Duskroll.Ui;

/// <summary>Part of a popup button's content: a text or an icon.</summary>
public abstract class PopupDataElement
{
    public static implicit operator PopupDataElement(string text) => new PopUpStaticLabel(text);
}
