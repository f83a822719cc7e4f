using Duskroll.Engine.Drawing;

namespace Duskroll.Ui.Widgets;

/// <summary>Blurs the scene behind a window while the window is open.</summary>
public sealed class Backdrop : Component
{
    private const float Strength = 1.6f;

    private Blur? _blur;

    protected override void OnEnabled()
    {
        // Not on the lowest quality level, which renders without a graphics card.
        if (Host.Get<Graphics>().Level > 0)
            _blur = Camera.Main?.Object.Add(new Blur { Strength = Strength });
    }

    protected override void OnDisabled()
    {
        if (_blur is { Destroyed: false })
            _blur.Destroy();
        _blur = null;
    }
}
