namespace Duskroll.Engine.Drawing;

/// The window's picture as the game sees it. Without a window it keeps the size that it is given.
public sealed class Screen
{
    /// In pixels of the picture, not in the window system's units.
    public int Width { get; private set; } = 1920;

    public int Height { get; private set; } = 1080;

    public Vector2 Size => new(Width, Height);

    /// Pixels for each of the window system's units: 2 on a display of twice the usual density.
    public float Density { get; private set; } = 1;

    public float DotsPerInch { get; set; } = 96;

    public bool FullScreen { get; set; }

    /// Whether a frame waits for the display.
    public bool VerticalSync { get; set; } = true;

    /// The most frames a second, 0 for as many as there can be.
    public int FrameLimit { get; set; }

    /// Keeps the display from dimming and sleeping while the game runs.
    public bool StaysAwake { get; set; }

    /// Raised when the size or the density changed.
    public event Action? Resized;

    public void Resize(int width, int height, float density = 1)
    {
        if (width <= 0 || height <= 0 || ((width, height) == (Width, Height) && density == Density))
            return;
        (Width, Height, Density) = (width, height, density);
        Resized?.Invoke();
    }
}
