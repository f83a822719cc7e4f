using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Engine.Interface;

/// The window as the game sees it: its size in pixels and what is painted on it. The window's owner sets the size before
/// the first frame and whenever it changes; after each <see cref="Host.Step"/> it draws <see cref="Paintings"/>.
public sealed class Display(Host host)
{
    private readonly List<CanvasPainting> _paintings = [];

    public static Display Current => Host.Current.Get<Display>();

    public int Width { get; private set; } = 1920;

    public int Height { get; private set; } = 1080;

    /// 96 on an ordinary screen.
    public float DotsPerInch { get; private set; } = 96;

    /// The visible canvases, the hindmost first.
    public IReadOnlyList<CanvasPainting> Paintings => _paintings;

    public event Action? Resized;

    internal Host Host { get; } = host;

    /// Tells the size of the drawable area in real pixels (not in points of a scaled desktop).
    public void Resize(int width, int height, float dotsPerInch = 96)
    {
        (width, height) = (Math.Max(1, width), Math.Max(1, height));
        if ((width, height, dotsPerInch) == (Width, Height, DotsPerInch))
            return;
        (Width, Height, DotsPerInch) = (width, height, dotsPerInch);
        Resized?.Invoke();
    }
}
