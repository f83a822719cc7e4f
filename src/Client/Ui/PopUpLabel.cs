using Duskroll.Engine.Interface;

namespace Duskroll.Ui;

/// A text of a popup. Whatever takes one takes a plain text, too.
public abstract class PopUpLabel : PopupDataElement
{
    public static implicit operator PopUpLabel(string text) => new PopUpStaticLabel(text);

    public static implicit operator PopUpLabel(LocalizationKey text) => new PopUpStaticLabel(text);

    /// Writes the first text.
    public abstract void Start(Label text);

    /// Called in every frame while the popup exists.
    public virtual void Update(Label text)
    {
    }
}
