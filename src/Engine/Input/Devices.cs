namespace Duskroll.Engine.Input;

/// The run's input. Whoever owns the devices (the window, a test) posts events; everybody else asks for the state of this
/// frame. A key that went down and up between two frames is pressed and released in the same frame.
public sealed class Devices
{
    private readonly Queue<InputEvent> _queue = new();

    public static Devices Current => Host.Current.Get<Devices>();

    /// Hands an event over; it counts from the next frame on. Only on the host's own thread.
    public void Post(InputEvent input) => _queue.Enqueue(input);
}
