using Duskroll.Engine.Interface;
using Duskroll.Engine.Platform;

namespace Duskroll.Battle.View.Hud;

/// <summary>The key that does what a button does, at the button's lower edge. Phones have none.</summary>
public sealed class KeyCap : Panel
{
    private static readonly PanelStyle _cap = new(Look.Ink.Fade(0.92f)) { Radius = 5 };

    public KeyCap(string key) : base(_cap)
    {
        Anchor = Anchor.Bottom;
        Pivot = new(0.5f, 0.5f);
        StopsPointer = false;
        IgnoresLayout = true;
        Active = !Device.IsPhone;
        Components.Add(new HorizontalLayout { Padding = new(7, 0), Align = Anchor.Centre, Stretch = false });
        Children = [new Label(key, Look.Strong with { Size = 18, Weight = 800, Color = Look.Night }) { Wraps = false }];
    }
}
