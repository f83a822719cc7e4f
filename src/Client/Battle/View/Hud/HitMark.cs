using Duskroll.Engine.Animation;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Battle.View.Hud;

/// <summary>Hit marker: four lines around the sight that briefly show the effect of the player's shot.</summary>
public sealed class HitMark : Widget
{
    private const float Near = 14;
    private const float Far = 30;

    private readonly AnimationClip _flash;
    private AnimationPlayer _animator = null!;
    private Color _color;

    public HitMark() => _flash = new("Flash")
    {
        { Curve.Linear((0, 1), (0.2f, 1), (0.3f, 0)), alpha => Alpha = alpha },
        { Curve.Smooth((0, 1.3f), (0.08f, 1)), zoom => Zoom = zoom },
    };

    public enum Kind
    {
        Blocked,
        Hit,
        Destroyed,
    }

    public Kind Shown { get; private set; }

    /// <summary>Starts the mark. That of a kill isn't replaced by the deciding hit's, which is reported after it.</summary>
    public void Show(Kind kind)
    {
        if (Shown == Kind.Destroyed && _animator.IsPlaying && kind != Kind.Destroyed)
            return;
        Shown = kind;
        Scale = kind == Kind.Destroyed ? 1.6f : 1;
        _color = kind switch { Kind.Blocked => Look.Muted, Kind.Destroyed => Look.Enemy, _ => Color.White };
        Repaint();
        _animator.Play(_flash);
    }

    protected override void Build()
    {
        Size = new(2 * Far);
        Alpha = 0;
        Components.Add(_animator = new AnimationPlayer());
    }

    protected override void Paint(Painter painter)
    {
        foreach (var (thick, color) in (ReadOnlySpan<(float, Color)>)[(9, Look.Night.Fade(0.7f)), (5, _color)])
        {
            foreach (var way in (ReadOnlySpan<Vector2>)[new(1, 1), new(1, -1), new(-1, 1), new(-1, -1)])
                painter.Line(way * Near, way * Far, thick, color);
        }
    }
}
