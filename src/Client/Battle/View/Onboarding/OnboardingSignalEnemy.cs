using Duskroll.Engine.Drawing;

namespace Duskroll.Battle.View.Onboarding;

/// <summary>Shows an arrow to the left or right while the target is out of view.</summary>
public sealed class OnboardingSignalEnemy(SceneObject playerTurret, SceneObject target) : Component
{
    private SceneObject? _playerView;

    public required SceneObject LeftArrow { get; init; }

    public required SceneObject RightArrow { get; init; }

    /// <summary>Cosine of the angle to the view direction within which no arrow is shown.</summary>
    public float CosineOffsetMagnitude { get; init; } = 0.9f;

    protected override void OnCreated() => _playerView = Camera.Main?.Object ?? playerTurret;

    protected override void OnFrame()
    {
        if (!target.Exists() || !playerTurret.Exists() || !_playerView.Exists())
            return;
        var way = Vector3.Normalize(target.Position - playerTurret.Position);
        var (ahead, aside) = (Vector3.Dot(way, _playerView.Forward), Vector3.Dot(way, _playerView.Right));
        LeftArrow.Active = ahead < CosineOffsetMagnitude && aside < 0;
        RightArrow.Active = ahead < CosineOffsetMagnitude && aside > 0;
    }
}
