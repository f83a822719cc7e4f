using Duskroll.Engine.Animation;
using Duskroll.Engine.Interface;
using Duskroll.Ui;

namespace Duskroll.Battle.View.Hud;

/// <summary>An arc around the centre of the screen that briefly points to the shooter.</summary>
public sealed class HitDirection : Widget
{
    private AnimationPlayer _hitDirEffect = null!;
    private AnimationClip _hitDirAnimation = null!;

    /// <summary>Shows the arc at an angle in degrees, relative to the aim.</summary>
    public void PointTo(float angle)
    {
        Angle = angle;
        _hitDirEffect.Play(_hitDirAnimation);
    }

    protected override void Build()
    {
        var arrow = new Image(Icons.Get("hit-direction")) { Position = new(0, 250), Size = new(260, 60), Alpha = 0, StopsPointer = false };
        _hitDirAnimation = new("Hit") { { Curve.Linear((0, 1), (0.7f, 1), (1.3f, 0)), alpha => arrow.Alpha = alpha } };
        Components.Add(_hitDirEffect = new AnimationPlayer());
        Children = [arrow];
    }
}
