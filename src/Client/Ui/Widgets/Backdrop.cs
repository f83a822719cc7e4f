using Duskroll.Engine.Drawing;

namespace Duskroll.Ui.Widgets;

/// <summary>Puts the scene behind a window out of focus for as long as the window is there.</summary>
public sealed class Backdrop : Component
{
    private const float Strength = 1.6f;

    private Blur? _blur;

    protected override void OnEnabled()
    {
        // Where every picture is drawn without a graphics card, sharpness costs nothing.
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
