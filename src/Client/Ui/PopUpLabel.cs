using Duskroll.Engine.Interface;

namespace Duskroll.Ui;

/// <summary>A text of a popup. Whatever takes one takes a plain text, too.</summary>
public abstract class PopUpLabel : PopupDataElement
{
    public static implicit operator PopUpLabel(string text) => new PopUpStaticLabel(text);

    public static implicit operator PopUpLabel(LocalizationKey text) => new PopUpStaticLabel(text);

    /// <summary>Writes the first text.</summary>
    public abstract void Start(Label text);

    /// <summary>Called in every frame while the popup exists.</summary>
    public virtual void Update(Label text)
    {
    }
}
