using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;

namespace Duskroll.Battle.View.Hud;

/// <summary>A hint over the battle. Its plate keeps it readable in front of any map and any paint.</summary>
public sealed class HudHint : Panel
{
    public HudHint(string text) : this(new Label(text, Look.Strong with { Size = 22 }) { Wraps = false })
    {
    }

    public HudHint(Label text) : base(Look.BattlePlate with { Cut = Look.CutSmall })
    {
        StopsPointer = Active = false;
        Components.Add(new HorizontalLayout { Padding = new(20, 8) });
        Children = [text];
    }
}
