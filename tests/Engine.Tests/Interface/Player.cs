/*
 * Drives a whole Host by hand for the tests: it posts input events to Devices, advances a manual
 * clock and runs frames. Nothing happens between calls of Step, so an event only takes effect with
 * the next frame. Most gestures run their own frames, and their points are in pixels of the window
 * from its lower left corner.
 */
using System.Numerics;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;

namespace Duskroll.Engine.Tests.Interface;

/// <summary>A host with a canvas and a simulated user, who clicks, drags and types.</summary>
public sealed class Player : IDisposable
{
    public Player(int width = 1920, int height = 1080)
        : this(new ManualTime(), width, height)
    {
    }

    /// <summary>With a <paramref name="host"/>, uses an existing run and its clock.</summary>
    public Player(ManualTime time, int width, int height, Host? host = null)
    {
        Time = time;
        Host = host ?? new Host(time);
        Display = Host.Get<Display>();
        Display.Resize(width, height);
        Devices = Host.Get<Devices>();
        Canvas = Host.Scenes.Current.Add(new Canvas());
    }

    public ManualTime Time { get; }

    public Host Host { get; }

    public Display Display { get; }

    public Devices Devices { get; }

    public Canvas Canvas { get; }

    /// <summary>Adds a widget to the canvas and runs a frame.</summary>
    public T Show<T>(T widget) where T : Widget
    {
        // Setting the children adds to those already there, so widgets of earlier calls stay,
        // below the new one.
        Canvas.Children = [widget];
        Step();
        return widget;
    }

    /// <summary>
    /// A frame lasts 0.02 seconds by default, so 50 of them make a second. With 0 frames nothing
    /// happens.
    /// </summary>
    public void Step(int frames = 1, double seconds = 0.02)
    {
        for (; frames > 0; frames--)
        {
            Time.Advance(TimeSpan.FromSeconds(seconds));
            Host.Step();
        }
    }

    /// <summary>Waits until the button accepts presses, then clicks it.</summary>
    public void Click(Widget widget)
    {
        // Never ends if the button stays deaf. A widget without a button is clicked at once.
        while (widget.GetAbove<Button>() is { AcceptsPresses: false })
            Step();
        Click(widget.Placement.GetBounds().Centre);
    }

    /// <summary>
    /// Doesn't wait, so a button that ignores presses misses this click.
    /// </summary>
    public void Click(Vector2 at)
    {
        Devices.Post(InputEvent.MouseDown(at));
        Step();
        Devices.Post(InputEvent.MouseUp(at));
        Step();
    }

    public void Drag(Vector2 from, Vector2 by, int steps = 5)
    {
        Devices.Post(InputEvent.MouseDown(from));
        Step();
        for (var i = 1; i <= steps; i++)
        {
            // The last move reaches the end, and the release follows one frame later, while the
            // pointer is still fast.
            Devices.Post(InputEvent.MouseMove(from + (by * i / steps)));
            Step();
        }
        Devices.Post(InputEvent.MouseUp(from + by));
        Step();
    }

    public void Press(Key key, KeyModifiers modifiers = KeyModifiers.None)
    {
        Devices.Post(InputEvent.KeyDown(key, modifiers));
        Devices.Post(InputEvent.KeyUp(key, modifiers));
        Step();
    }

    public void Type(string text)
    {
        Devices.Post(InputEvent.Typed(text));
        Step();
    }

    /// <summary>
    /// Ends a host that was passed in, too.
    /// </summary>
    public void Dispose() => Host.Dispose();
}
