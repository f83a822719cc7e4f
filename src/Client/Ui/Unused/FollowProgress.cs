using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Unused;

/// <summary>Keeps a widget, such as a glow, at the end of a progress bar.</summary>
public sealed class FollowProgress : Component
{
    private const float Overlap = 0.6f;

    private float _targetWidth;
    private float _width;
    private bool _init;

    /// <summary>The progress bar.</summary>
    public required Widget FollowTarget { get; init; }

    private Widget Self => Get<Widget>()!;

    /// <summary>Sets the progress, from 0 to 1.</summary>
    public void SetProgress(float progress)
    {
        if (!_init)
            Measure();
        Self.Position = new((_targetWidth * progress) - _width, 0);
    }

    protected override void OnCreated() => Measure();

    private void Measure() => (_targetWidth, _width, _init) = (FollowTarget.Rect.Width, Overlap * Self.Rect.Width, true);
}
