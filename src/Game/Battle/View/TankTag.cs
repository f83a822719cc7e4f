/*
 * Keeps a name and an energy gauge over a tank by projecting a point 3.2 above it onto the screen
 * after each frame. Without a tank or a main camera the tag stays as it was.
 */
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Interface;

namespace Duskroll.Battle.View;

/// A tank's name and energy, floating over it.
public sealed class TankTag(SceneObject tank, string name, Color team) : Widget
{
    private static readonly Vector3 _above = new(0, 3.2f, 0);

    /// <summary>
    /// Both are null until Build has run, so Energy can't be used before that.
    /// </summary>
    private Label _name = null!;
    private Gauge _energy = null!;

    public override AfterFramePlace AfterFramePlace => AfterFramePlace.Screen;

    /// 0 to 1.
    public float Energy
    {
        get => _energy.Value;
        set => _energy.Value = value;
    }

    protected override void Build()
    {
        Size = new(160, 50);
        Children =
        [
            _name = new Label(name, Look.Value with { Size = 20, Color = team, Outline = 2.5f, OutlineColor = Color.Black.Fade(0.55f) }) { Anchor = Anchor.Top, HasMarkup = false },
            _energy = new Gauge { Anchor = Anchor.Bottom, Size = new(160, 12), Color = team, Value = 1 },
        ];
    }

    protected override void OnAfterFrame()
    {
        if (!tank.Exists() || Camera.Main is not { } camera)
            return;
        var seen = camera.WorldToScreen(tank.Position + _above);
        // A depth of 0 or less lies behind the camera. Only the alpha changes, so this method goes
        // on running and can show the tag again.
        Alpha = seen.Z > 0 ? 1 : 0;
        Object.Position = seen with { Z = 0 };
    }
}
