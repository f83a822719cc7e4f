using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Platform;
using Duskroll.Engine.Text;
using Duskroll.Ui.Widgets;

namespace Duskroll.Battle.View.Hud;

/// <summary>Key symbol at the lower edge of a button; hidden on phones.</summary>
public sealed class KeyCap : Panel
{
    private static readonly PanelStyle _cap = new(Look.Ink.Fade(0.92f)) { Radius = 5 };

    private static readonly TextStyle _letter = Look.Strong with { Size = 18, Weight = 800, Color = Look.Night };

    public KeyCap(params Key[] keys) : this(new KeyLabel(_letter, keys))
    {
    }

    /// <summary>For mouse buttons and keys without a letter: shows a localised name.</summary>
    public KeyCap(string name) : this(new Label(name, _letter) { Wraps = false })
    {
    }

    private KeyCap(Label name) : base(_cap)
    {
        Anchor = Anchor.Bottom;
        Pivot = new(0.5f, 0.5f);
        StopsPointer = false;
        IgnoresLayout = true;
        Active = !Device.IsPhone;
        Components.Add(new HorizontalLayout { Padding = new(7, 0), Align = Anchor.Centre, Stretch = false });
        Children = [name];
    }
}
