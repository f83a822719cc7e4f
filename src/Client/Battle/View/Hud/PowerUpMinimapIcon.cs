using Duskroll.Engine.Interface;

namespace Duskroll.Battle.View.Hud;

/// <summary>Icon of a power-up on the minimap.</summary>
public sealed class PowerUpMinimapIcon : Widget
{
    private Image _image = null!;
    private SceneObject? _target;

    /// <summary>World position of the power-up, or zero.</summary>
    [Unused]
    public Vector3 TargetPosition => _target?.Position ?? Vector3.Zero;

    public void SetUp(in PowerUpMinimapIconData data)
    {
        _target = data.Target;
        _image.Picture = data.Sprite;
        _image.Color = data.Team ? Look.Ally : Look.Enemy;
        Angle = -data.Target.Angles.Y;
    }

    protected override void Build() => Children = [_image = new Image { Size = new(34), StopsPointer = false }];

    /// <summary>Target to follow, picture, and whether it belongs to the player's team.</summary>
    public readonly record struct PowerUpMinimapIconData(SceneObject Target, Picture? Sprite, bool Team);
}
