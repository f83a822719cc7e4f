/*
 * Sends touch and mouse events through a windowless Player to a VirtualJoystick and a TouchDrag,
 * and checks which of them takes a finger and what it reports. The Touch helper posts one event
 * and runs one frame; tests of slow frames post several events themselves and then step once.
 * Controls compete for the same touches, and the button shown by the constructor is one of them in
 * each test. Taps and hard presses are written to _told, in the order they happen.
 */
using Duskroll.Battle.View.Hud;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Tests.Interface;

namespace Duskroll.Tests.Battle.Hud;

public sealed class TouchTests : IDisposable
{
    private readonly Player _player = new();
    private readonly Button _button = new() { Anchor = Anchor.TopRight, Size = new(100) };
    /// <summary>
    /// Holds "tap X" with the X of the tap, and "pressed" for pressure. The test framework makes a
    /// new instance for each test, so the list starts empty.
    /// </summary>
    private readonly List<string> _told = [];

    public TouchTests() => _player.Show(_button);

    public void Dispose() => _player.Dispose();

    [Theory]
    // The stick's range is 150 pixels, to the edge of its base. On a screen with few dots per inch it is 1.15 cm, here 43.5 pixels.
    [InlineData(400, 75, 0.5)]
    [InlineData(400, 600, 1)]
    [InlineData(96, 30, 0.69)]
    [InlineData(96, 100, 1)]
    public void TheStickFollowsTheFingerAsFarAsAThumbReaches(float dots, float way, float pushed)
    {
        // The shorter of the two ranges counts. At 400 dots 1.15 cm would be 181 pixels, so the
        // base's 150 is the limit and 75 gives 0.5. At 96 dots 30 / 43.5 gives 0.69, and 100 is
        // cut to 1.
        _player.Display.Resize(1920, 1080, dots);
        var stick = _player.Show(new VirtualJoystick { Anchor = Anchor.BottomLeft, Size = new(800, 600) });
        Touch(InputEvent.TouchDown(3, new(200, 300)));
        Assert.True(stick.IsDragging);
        // The stick's zero is where the finger lands, not the middle of its area, so a touch alone
        // doesn't push it.
        Assert.Equal(Vector2.Zero, stick.InputValue);
        Touch(InputEvent.TouchMove(3, new(200, 300 + way)));
        Assert.Equal(pushed, stick.InputValue.Y, 0.01);
        Assert.Equal(0, stick.InputValue.X);
        // A second finger inside the stick's area must neither take the stick over nor release it
        // when it lifts.
        Touch(InputEvent.TouchDown(4, new(500, 500)));
        Touch(InputEvent.TouchUp(4, new(500, 500)));
        Assert.True(stick.IsDragging);
        Touch(InputEvent.TouchUp(3, new(200, 300 + way)));
        Assert.False(stick.IsDragging);
        Assert.Equal(Vector2.Zero, stick.InputValue);
        // The area is 800 pixels wide, so a touch at 900 misses it.
        Touch(InputEvent.TouchDown(5, new(900, 300)));
        Assert.False(stick.IsDragging);
    }

    [Fact]
    public void ControlsTakeTheirTouchesFromStickAndDrag()
    {
        // Both the stick and the drag could take a touch anywhere on the screen, so only the
        // button can be what keeps them from it.
        var stick = _player.Show(new VirtualJoystick { Anchor = Anchor.Fill });
        var drag = Add(new TouchDrag());
        var onButton = _button.Placement.GetBounds().Centre;
        Touch(InputEvent.TouchDown(0, onButton));
        Assert.False(stick.IsDragging || drag.IsDragging);
        Touch(InputEvent.TouchUp(0, onButton));
        // The tag opens the button to the drag alone; the stick still has to leave it.
        _button.Object.Tag = "DontIgnoreDrag";
        Touch(InputEvent.TouchDown(0, onButton));
        Assert.True(drag.IsDragging && !stick.IsDragging);
        // A touch that begins on a button may drag, but a tap there presses the button.
        Touch(InputEvent.TouchUp(0, onButton));
        Assert.Empty(_told);
    }

    [Fact]
    public void AShortStillTouchIsATap()
    {
        Add(new TouchDrag { TapTolerance = 4 });
        // A way of 3 is within the tolerance of 4, and the tap is told at the place of release,
        // 503.
        Tap(new(3, 0), 1);
        Assert.Equal(["tap 503"], _told);
        // One touch moves too far, by 5, and the other stays still but lasts too long. Neither may
        // add a tap.
        Tap(new(5, 0), 1);
        Tap(default, 12);
        Assert.Equal(["tap 503"], _told);
        // The mouse works the same way, even if the click is over before the next frame.
        _player.Click(new Vector2(400, 500));
        _player.Devices.Post(InputEvent.MouseDown(new(300, 500)));
        _player.Devices.Post(InputEvent.MouseUp(new(300, 500)));
        _player.Step();
        Assert.Equal(["tap 503", "tap 400", "tap 300"], _told);
        _player.Click(_button);
        _player.Drag(new(400, 500), new(100, 0));
        // A click on the button and a drag of 100 pixels are no taps, so the count stays at three.
        Assert.Equal(3, _told.Count);
        // The click belongs to the button, though the button disappears with it.
        var onButton = _button.Placement.GetBounds().Centre;
        _button.Clicked = () => _button.Active = false;
        _player.Devices.Post(InputEvent.MouseDown(onButton));
        _player.Devices.Post(InputEvent.MouseUp(onButton));
        _player.Step();
        Assert.Equal((false, 3), (_button.Active, _told.Count));
    }

    [Fact]
    public void ADragTellsInchesAndItsFirstMove()
    {
        _player.Display.Resize(1920, 1080, 200);
        var drag = Add(new TouchDrag());
        Touch(InputEvent.TouchDown(0, new(500, 500)));
        Assert.Equal(0, drag.StartedMovingTime);
        // These frames put time between the press and the first move, so that StartedMovingTime
        // can't be the time of the press by mistake.
        _player.Step(5);
        Touch(InputEvent.TouchMove(0, new(600, 500)));
        // The delta is 0.4 for each inch: 100 pixels at 200 dots are half an inch, which gives
        // 0.2.
        Assert.Equal(0.4f * 100 / 200, drag.InputDelta.X, 0.0001);
        var began = drag.StartedMovingTime;
        Assert.Equal(_player.Host.Clock.UnscaledTime, began);
        _player.Step();
        // The delta covers one frame only and falls back to 0 when the finger rests.
        Assert.Equal(0, drag.InputDelta.X);
        // A pressure of exactly 5 is not enough; the event needs more than that.
        Touch(InputEvent.TouchMove(0, new(610, 500), pressure: 5));
        Assert.Empty(_told);
        Touch(InputEvent.TouchMove(0, new(620, 500), pressure: 5.1f));
        Assert.Equal(["pressed"], _told);
        // Later moves of the same touch must not restart the time.
        Assert.Equal(began, drag.StartedMovingTime);
        Touch(InputEvent.TouchDown(1, new(900, 500)));
        Assert.Single(drag.Fingers);
    }

    /// <summary>A slow frame can hold a whole touch.</summary>
    [Fact]
    public void NothingIsLostOfATouchInASlowFrame()
    {
        _player.Display.Resize(1920, 1080, 400);
        var stick = _player.Show(new VirtualJoystick { Anchor = Anchor.BottomLeft, Size = new(400, 400) });
        // The stick's area is left out of the drag, so finger 1 at (200, 200) goes to the stick
        // while finger 0 drags.
        var drag = Add(new TouchDrag { TapTolerance = 4, IgnoreRects = { stick } });
        _player.Devices.Post(InputEvent.TouchDown(0, new(500, 500)));
        Touch(InputEvent.TouchUp(0, new(500, 500)));
        Assert.Equal(["tap 500"], _told);
        _player.Devices.Post(InputEvent.TouchDown(0, new(500, 500)));
        _player.Devices.Post(InputEvent.TouchMove(0, new(580, 500)));
        _player.Devices.Post(InputEvent.TouchDown(1, new(200, 200)));
        Touch(InputEvent.TouchMove(1, new(200, 275)));
        // Press and move came in one frame, and the whole way counts: 0.4 × 80 / 400 = 0.08.
        Assert.Equal(0.08f, drag.InputDelta.X, 0.0001f);
        Assert.Equal(0.5f, stick.InputValue.Y, 0.0001f);
        // The release is 40 pixels beyond the last move. That last piece must still reach the
        // delta, 0.4 × 40 / 400 = 0.04, though the drag has already ended.
        Touch(InputEvent.TouchUp(0, new(620, 500)));
        Assert.Equal(0.04f, drag.InputDelta.X, 0.0001f);
        Assert.False(drag.IsDragging);
        _player.Step();
        Assert.Equal(0, drag.InputDelta.X);
        // The system's own gestures take fingers away.
        Touch(InputEvent.TouchDown(0, new(500, 500)));
        Touch(InputEvent.TouchCancelled(0));
        Touch(InputEvent.TouchCancelled(1));
        // A cancelled touch ends without a tap, even a short and still one, so only the first tap
        // is counted. The stick, held by finger 1 until now, returns to zero.
        Assert.Equal((1, false, Vector2.Zero), (_told.Count, drag.IsDragging, stick.InputValue));
    }

    [Fact]
    public void AMousePressOnAButtonDragsOnceItLeavesIt()
    {
        var drag = Add(new TouchDrag());
        var onButton = _button.Placement.GetBounds().Centre;
        _player.Devices.Post(InputEvent.MouseDown(onButton));
        _player.Step(3);
        // While the pointer stays on the button, the press belongs to the button, however many
        // frames pass.
        Assert.False(drag.IsDragging);
        Touch(InputEvent.MouseMove(new(900, 500)));
        Assert.True(drag.IsDragging);
        // Disabling and enabling the control meanwhile changes nothing.
        drag.Enabled = false;
        _player.Step();
        drag.Enabled = true;
        _player.Step();
        Assert.True(drag.IsDragging);
        Touch(InputEvent.MouseUp(new(900, 500)));
        Assert.False(drag.IsDragging);
    }

    /// <summary>
    /// Subscribes before the extra frame runs, so the control has been through one frame before the
    /// first event reaches it and nothing it tells is missed.
    /// </summary>
    private TouchDrag Add(TouchDrag drag)
    {
        _player.Host.Scenes.Current.Add(drag);
        drag.TapHappened += at => _told.Add($"tap {at.X}");
        drag.PressureHappened += () => _told.Add("pressed");
        _player.Step();
        return drag;
    }

    private void Touch(InputEvent input)
    {
        _player.Devices.Post(input);
        _player.Step();
    }

    /// <summary>
    /// The touch moves by way and then rests for the given number of frames. Press, move and
    /// release take one more frame each.
    /// </summary>
    private void Tap(Vector2 way, int frames)
    {
        Touch(InputEvent.TouchDown(0, new(500, 500)));
        Touch(InputEvent.TouchMove(0, new Vector2(500, 500) + way));
        _player.Step(frames);
        Touch(InputEvent.TouchUp(0, new Vector2(500, 500) + way));
    }
}
