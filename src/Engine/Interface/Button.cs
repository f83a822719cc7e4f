using Duskroll.Engine.Input;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Engine.Interface;

public class Button : Control, IPointerClick
{
    private ButtonStyle? _style;
    private PanelStyle? _shine;

    public Button(string text = "", ButtonStyle? style = null)
    {
        // A style that was chosen while the button was built stays.
        _style ??= style;
        if (text.Length > 0)
            Text = text;
    }

    public Button(ButtonStyle style) : this("", style)
    {
    }

    public Action? Clicked { get; set; }

    /// Lightens under the mouse. Not for a ground that only catches what is pressed beside other things.
    public bool Shines { get; init; } = true;

    public ButtonStyle Style
    {
        get => _style ?? Look.Plain;
        set
        {
            _style = value;
            _shine = null;
            Label?.Color = value.Text;
            Repaint();
        }
    }

    /// What is written on it; made when there is a text.
    public Label? Label { get; private set; }

    public string Text
    {
        get => Label?.Text ?? "";
        set
        {
            if (Label == null)
            {
                Label = new Label(Look.Action) { Anchor = Anchor.Fill, Margins = new(14, 6), Color = Style.Text, Align = Anchor.Centre };
                Object.AddChild(Label.Object);
            }
            Label.Text = value;
            ContentChanged();
        }
    }

    /// Raises the click, whether the player could press it now or not.
    public virtual void Click()
    {
        Host.Get<Display>().TellUsed(this);
        Clicked.Raise();
    }

    public void OnPointerClick(PointerEvent pointer) => Submit();

    protected internal override void Submit()
    {
        if (Placement.IsInteractable)
            Click();
    }

    protected internal override float MeasureWidth() => MathF.Max(Look.Touch, Label == null ? 0 : Label.MeasureWidth() + 64);

    protected internal override float MeasureHeight(float width) => Label == null ? Look.Touch : 80;

    protected internal override void Paint(Painter painter)
    {
        var panel = Style.Panel;
        painter.Panel(Rect, panel);
        if (Shines && IsHovered && Placement.IsInteractable)
            painter.Panel(Rect, _shine ??= new(Color.White.Fade(0.08f)) { Cut = panel.Cut, Radius = panel.Radius, CutsBelow = panel.CutsBelow });
    }
}
