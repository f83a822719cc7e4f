using Duskroll.Engine.Interface;

namespace Duskroll.Ui;

/// A text of a popup.
public abstract class PopUpLabel : PopupDataElement
{
    /// Writes the first text.
    public abstract void Start(Label text);

    /// Called in every frame while the popup exists.
    public virtual void Update(Label text)
    {
    }
}
