using Duskroll.Engine.Interface;
using Duskroll.Ui;

namespace Duskroll.Battle.View.Hud;

/// <summary>Icon of a power-up on the minimap. The plate behind it has the colour and the shape of its side's tanks.</summary>
public sealed class PowerUpMinimapIcon : Widget
{
    private readonly Image _edge = new() { StopsPointer = false };
    private readonly Image _plate = new() { StopsPointer = false, Color = Look.Night };
    private Image _image = null!;
    private SceneObject? _target;

    /// <summary>World position of the power-up, or zero.</summary>
    [Unused]
    public Vector3 TargetPosition => _target?.Position ?? Vector3.Zero;

    public void SetUp(in PowerUpMinimapIconData data)
    {
        _target = data.Target;
        _image.Picture = data.Sprite;
        _edge.Picture = _plate.Picture = Icons.Get(data.Team ? "dot" : "diamond");
        _edge.Color = data.Team ? Look.Ally : Look.Enemy;
        (_edge.Size, _plate.Size) = (new(data.Team ? 52 : 70), new(data.Team ? 44 : 58));
    }

    protected override void Build() => Children = [_edge, _plate, _image = new Image { Size = new(34), StopsPointer = false }];

    /// <summary>Target to follow, picture, and whether it belongs to the player's team.</summary>
    public readonly record struct PowerUpMinimapIconData(SceneObject Target, Picture? Sprite, bool Team);
}
