using Duskroll.Engine.Interface;

namespace Duskroll.Ui;

/// <summary>A text in a popup, converted implicitly from strings and localisation keys.</summary>
public abstract class PopUpLabel : PopupDataElement
{
    public static implicit operator PopUpLabel(string text) => new PopUpStaticLabel(text);

    public static implicit operator PopUpLabel(LocalizationKey text) => new PopUpStaticLabel(text);

    /// <summary>Sets the initial text.</summary>
    public abstract void Start(Label text);

    /// <summary>Called each frame while the popup exists.</summary>
    public virtual void Update(Label text)
    {
    }
}
