/*
 * Shows a fixed text; a key is localised once, in the constructor, and not again later.
 */
using Duskroll.Engine.Interface;

namespace Duskroll.Ui;

public sealed class PopUpStaticLabel(string str) : PopUpLabel
{
    private readonly string _str = str;

    public PopUpStaticLabel(LocalizationKey key) : this(key.GetLocalized())
    {
    }

    public override void Start(Label text) => text.Text = _str;
}
