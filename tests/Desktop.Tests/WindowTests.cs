/*
 * Feeds system events to a real window and checks what the game makes of them: input, clipboard,
 * window state, and what the graphics device and the memory still hold. `Run` gives a test a
 * window, host and loop of its own on the shared thread. The test queues events with `Push` and
 * its helpers, or acts as another program through `OtherProgram`, then calls `RunFrame` to have
 * them handled and reads the result from the host. Where the window system answers in its own
 * time, tests poll for a limited number of frames.
 */
using System.Diagnostics;
using System.Numerics;
using System.Threading;
using Duskroll.Desktop.Native;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using SDL;
using static SDL.SDL3;

namespace Duskroll.Desktop.Tests;

/// <summary>System events and the resulting input events.</summary>
[Collection(WindowCollection.Name)]
public sealed class WindowTests(WindowThread thread)
{
    /// <summary>
    /// Nothing here advances it, so game time stands still, while SDL and the window system go by
    /// real time.
    /// </summary>
    private static readonly ManualTime _time = new();

    /// <summary>
    /// Set by `Run` before the test's body, and disposed when that returns.
    /// </summary>
    private NativeWindow _window = null!;

    [WindowFact]
    public void MouseAndKeysReachTheGameInTheirFrame() => Run((host, loop) =>
    {
        var devices = host.Get<Devices>();
        // Everything up to the next `RunFrame` falls into one frame. SDL counts y from the top and
        // `Devices` from the bottom, so 20 becomes 700 in a window 720 high.
        Push(new SDL_Event { motion = new() { type = SDL_EventType.SDL_EVENT_MOUSE_MOTION, x = 100, y = 20 } });
        Click(down: true);
        Click(down: false);
        Press(SDL_Scancode.SDL_SCANCODE_W, 'z', SDL_Keymod.SDL_KMOD_NONE);
        Press(SDL_Scancode.SDL_SCANCODE_Q, 'a', SDL_Keymod.SDL_KMOD_LCTRL);
        loop.RunFrame();
        Assert.Equal(new Vector2(100, _window.Size.Height - 20), devices.MousePosition);
        Assert.True(
            devices.IsPressed(MouseButton.Left) && devices.IsReleased(MouseButton.Left), "A click between two frames is both in one");
        Assert.True(devices.IsHeld(Key.W) && devices.IsHeld(Key.Q), "A letter counts by its place");
        // Alt and Enter together count as F11, so Enter itself must not get through.
        Press(SDL_Scancode.SDL_SCANCODE_RETURN, '\r', SDL_Keymod.SDL_KMOD_LALT);
        loop.RunFrame();
        Assert.Equal((true, false), (devices.IsPressed(Key.F11), devices.IsPressed(Key.Enter)));
    });

    /// <summary>SDL reports a click like this under X11 when the release follows at once. After a slow frame, two real clicks look the
    /// same.</summary>
    [WindowTheory]
    [InlineData(0, false, true)]
    [InlineData(150, false, false)]
    [InlineData(150, true, false)]
    public void AClickThatIsReportedTwiceCountsOnce(int frame, bool isSecondInNextFrame, bool isOn) => Run((host, loop) =>
    {
        // One click turns the toggle on and a second turns it off again, so `IsOn` tells how many
        // counted.
        var toggle = new Toggle { Anchor = Anchor.Fill };
        host.Scenes.Current.Add(new Canvas()).Children = [toggle];
        loop.RunFrame();
        // Reads the events now, so that the sleep lies between two readings, like a slow frame.
        // After 150 ms, two clicks in one frame both count; without the pause they count as one.
        _window.ReadEvents(host);
        Thread.Sleep(frame);
        Click(true);
        Click(false);
        if (isSecondInNextFrame)
            loop.RunFrame();
        Click(true);
        Click(false);
        loop.RunFrame();
        Assert.Equal(isOn, toggle.IsOn);
    });

    /// <summary>The pointer appeared wherever aiming had carried it, also on the price of a respawn, which the next click paid.</summary>
    [VirtualWindowFact]
    public void APointerThatIsLetGoAppearsBesideTheButtons() => Run((host, loop) =>
    {
        var (devices, before) = (host.Get<Devices>(), new Vector2(100, _window.Size.Height - 20));
        unsafe
        {
            SDL_WarpMouseInWindow(SDL_GL_GetCurrentWindow(), 100, 20);
        }
        // The window system reports the move in its own time, and the mouse must be caught from a
        // place that the game knows.
        for (var frame = 0; frame < 200 && devices.MousePosition != before; frame++)
        {
            loop.RunFrame();
            SDL_Delay(1);
        }
        devices.CatchesMouse = true;
        loop.RunFrame();
        Assert.Equal((before, true), (devices.MousePosition, devices.IsMouseCaught));
        devices.CatchesMouse = false;
        // Only X11 reports where the pointer appears. Elsewhere, a held fire button turned the turret by the way there.
        SDL_SetEventEnabled((uint)SDL_EventType.SDL_EVENT_MOUSE_MOTION, false);
        loop.RunFrame();
        loop.RunFrame();
        // Switched on again before the checks: the setting holds for all of SDL, and a failed
        // check would leave it off for later tests.
        SDL_SetEventEnabled((uint)SDL_EventType.SDL_EVENT_MOUSE_MOTION, true);
        // In a window of 1280 by 720 this is (853.3, 540), counted from the bottom. The check
        // after it asks SDL for the real pointer, and allows one pixel for rounding.
        Assert.Equal(new Vector2(_window.Size.Width * 2 / 3f, _window.Size.Height * 3 / 4f), devices.MousePosition);
        float x, y;
        unsafe
        {
            SDL_GetMouseState(&x, &y);
        }
        Assert.InRange(Vector2.Distance(new(x, _window.Size.Height - y), devices.MousePosition), 0, 1);
    });

    /// <summary>After full screen, the hidden pointer may be outside of the window. The next shot would then release the mouse.</summary>
    [VirtualWindowFact]
    public unsafe void ACaughtMouseStaysInASmallerWindow() => Run((host, loop) =>
    {
        host.Get<Devices>().CatchesMouse = true;
        loop.RunFrame();
        var window = SDL_GL_GetCurrentWindow();
        SDL_WarpMouseInWindow(window, 1000, 20);
        SDL_SetWindowSize(window, 800, 600);
        // Waits for the new size. The pointer was put at x = 1000, which is outside of a window
        // 800 wide, and the next frame has to bring it back.
        SDL_SyncWindow(window);
        loop.RunFrame();
        float x;
        SDL_GetMouseState(&x, null);
        Assert.InRange(x, 0, 799);
    });

    /// <summary>A player who returns into a battle by the title bar would otherwise throw the window across the screen.</summary>
    [VirtualWindowFact(Library = OtherProgram.ButtonLibrary)]
    public unsafe void ThePointerStaysWhereItDragsTheWindow() => Run((host, loop) =>
    {
        using var other = new OtherProgram();
        var devices = host.Get<Devices>();
        SDL_WarpMouseGlobal(1900, 1000);
        loop.RunFrame();
        other.Click(down: true);
        // Asked for while the button is held, so the wish has to wait until the release.
        devices.CatchesMouse = true;
        loop.RunFrame();
        float x;
        // Read before the release, since the frame after it catches the mouse, which may move the
        // pointer.
        SDL_GetGlobalMouseState(&x, null);
        var isCaught = devices.IsMouseCaught;
        other.Click(down: false);
        loop.RunFrame();
        Assert.Equal((1900, false, true), (x, isCaught, devices.IsMouseCaught));
    });

    /// <summary>On a French keyboard, the A stands where others have the Q.</summary>
    [WindowFact]
    public void ShortcutsCountByWhatTheyType() => Run((host, loop) =>
    {
        var field = new InputField { Text = "Mara" };
        host.Scenes.Current.Add(new Canvas()).Children = [field];
        loop.RunFrame();
        field.Edit();
        // The key in Q's place types A here, so with Ctrl it selects everything, and Ctrl+X has
        // something to cut.
        Press(SDL_Scancode.SDL_SCANCODE_Q, 'a', SDL_Keymod.SDL_KMOD_LCTRL);
        Press(SDL_Scancode.SDL_SCANCODE_X, 'x', SDL_Keymod.SDL_KMOD_LCTRL);
        loop.RunFrame();
        Assert.Equal(("", "Mara"), (field.Text, host.Get<IClipboard>().Text));
    });

    [VirtualWindowFact]
    public void KeysAreNamedAsThePlayersLayoutHasThem() => Run((host, loop) =>
    {
        var names = host.Get<KeyNames>();
        // On the Russian layout, the names stay Latin. "us" comes last, so the display is left
        // with that layout for the tests that follow.
        foreach (var (layout, keys) in new[] { ("fr", "Z Q S D"), ("ru", "W A S D"), ("us dvorak", ", A O E"), ("us", "W A S D") })
            Assert.Equal((layout, keys), (layout, Choose(layout, keys)));

        string Choose(string layout, string wanted)
        {
            using (var process = Process.Start("setxkbmap", layout))
                process.WaitForExit();
            // Polls for about 2 s at least (200 times 10 ms), since the new layout reaches the
            // game in its own time. When that runs out, the names as they are show up in the
            // failed comparison.
            for (var frame = 0; frame < 200 && Name() != wanted; frame++)
            {
                loop.RunFrame();
                SDL_Delay(10);
            }
            return Name();
        }

        string Name() => string.Join(' ', names[Key.W], names[Key.A], names[Key.S], names[Key.D]);
    });

    [WindowFact]
    public void FingersGetSmallNumbersAndKeepThem() => Run((host, loop) =>
    {
        var devices = host.Get<Devices>();
        var size = new Vector2(_window.Size.Width, _window.Size.Height);
        // SDL gives positions as shares of the window from its top, so 0.25 becomes 0.75 from the
        // bottom.
        Touch(SDL_EventType.SDL_EVENT_FINGER_DOWN, 900, 0.25f, 0.25f);
        Touch(SDL_EventType.SDL_EVENT_FINGER_DOWN, 901, 0.5f, 0.5f);
        loop.RunFrame();
        Assert.Equal([(0, size * new Vector2(0.25f, 0.75f)), (1, size / 2)], devices.Touches.Select(touch => (touch.Id, touch.Position)));
        // Finger 900 frees number 0, which 902 takes over, while 901 keeps 1. Two frames follow,
        // so that the lifted finger has left the list.
        Touch(SDL_EventType.SDL_EVENT_FINGER_UP, 900, 0.25f, 0.25f);
        Touch(SDL_EventType.SDL_EVENT_FINGER_DOWN, 902, 1, 1);
        Touch(SDL_EventType.SDL_EVENT_FINGER_MOTION, 901, 0.5f, 0);
        loop.RunFrame();
        loop.RunFrame();
        Assert.Equal(
            [(0, size * Vector2.UnitX), (1, size * new Vector2(0.5f, 1))],
            devices.Touches.OrderBy(touch => touch.Id).Select(touch => (touch.Id, touch.Position)));
        // They may be lifted over another program.
        PushWindow(SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST);
        loop.RunFrame();
        Assert.All(devices.Touches, touch => Assert.Equal(TouchPhase.Cancelled, touch.Phase));
    });

    [WindowFact]
    public void TheFirstWindowFitsTheScreen() => thread.Do(_ =>
    {
        using var first = new NativeWindow("Duskroll tests", 1280, 720, fits: true);
        using var large = new NativeWindow("Duskroll tests", 20_000, 10_000, fits: true);
        SDL_Rect screen;
        int top, left, bottom, right;
        unsafe
        {
            SDL_GetDisplayUsableBounds(SDL_GetPrimaryDisplay(), &screen);
            SDL_GetWindowBordersSize(SDL_GL_GetCurrentWindow(), &top, &left, &bottom, &right);
        }
        // Some window managers shrink a window to make room for its borders, others let these lie beside the screen.
        var scale = MathF.Max(1, SDL_GetDisplayContentScale(SDL_GetPrimaryDisplay()));
        // On a screen 1920 wide at scale 1, with borders of 2 in all, the width must be exactly
        // 1280. On one 1280 wide, 1278 to 1280 will do.
        var (width, borders) = (Math.Min(screen.w, (int)(1280 * scale)), left + right);
        Assert.InRange(first.Size.Width, Math.Min(width, screen.w - borders), width);
        Assert.InRange(first.Size.Height, 1, (int)(720 * scale));
        Assert.InRange(large.Size.Width, screen.w - borders, screen.w);
        Assert.InRange(large.Size.Height, 1, screen.h - 1);
    });

    [WindowFact]
    public void TextIsCopiedThroughTheSystem() => Run((host, _) =>
    {
        host.Get<IClipboard>().Text = "Ziel: 42 °, نعم";
        Assert.Equal("Ziel: 42 °, نعم", host.Get<IClipboard>().Text);
    });

    /// <summary>Reproduces a crash: an answer that arrived late made the window system forget what the game had copied.</summary>
    [VirtualWindowFact]
    public void WhatIsCopiedStaysWhenAnotherProgramAnswersLate() => Run((host, loop) =>
    {
        using var other = new OtherProgram();
        other.Copy();
        nint[]? question = null;
        // There is no request when no clipboard manager runs.
        for (var frame = 0; frame < 20 && question == null; frame++)
        {
            loop.RunFrame();
            question = other.FindQuestion();
        }
        // The order matters: the game copies between the request and its answer, which is then out
        // of date.
        host.Get<IClipboard>().Text = "Mara";
        if (question != null)
            other.Answer(question);
        loop.RunFrame();
        // Asks for the formats of what the game has copied. The game can only answer while it runs
        // its frames, so the loop below alternates between both.
        other.Ask();
        var isAnswered = false;
        for (var frame = 0; frame < 200 && !isAnswered; frame++)
        {
            loop.RunFrame();
            isAnswered = other.IsAnswered();
        }
        Assert.Equal((true, "Mara"), (isAnswered, host.Get<IClipboard>().Text));
    });

    /// <summary>The notice that another program had copied something arrived late, and was taken for a newer copy.</summary>
    [VirtualWindowFact]
    public void WhatWasCopiedLastCounts() => Run((host, loop) =>
    {
        using var other = new OtherProgram();
        host.Get<IClipboard>().Text = "Ann";
        loop.RunFrame();
        // When this returns, the server has changed the clipboard's owner, but the game hasn't run
        // a frame to handle the notice. It then copies "Mara", and meets the old notice only in
        // the frames after that.
        other.Copy();
        host.Get<IClipboard>().Text = "Mara";
        loop.RunFrame();
        loop.RunFrame();
        Assert.Equal("Mara", host.Get<IClipboard>().Text);
    });

    [VirtualWindowFact]
    public void WhoAsksForWhatWasCopiedMayLeaveBeforeTheAnswer() => Run((host, loop) =>
    {
        host.Get<IClipboard>().Text = "Mara";
        loop.RunFrame();
        // Leaving the block destroys the asker's window before the game runs the frame that
        // answers. Writing to such a window is an X error, at which Xlib by default ends the
        // process.
        using (var other = new OtherProgram())
            other.Ask();
        loop.RunFrame();
        loop.RunFrame();
        Assert.Equal("Mara", host.Get<IClipboard>().Text);
    });

    [VirtualWindowFact]
    public void WhatAnotherProgramCopiedIsPasted() => Run((host, loop) =>
    {
        using var other = new OtherProgram();
        other.Copy();
        var isOver = false;
        // The pasting program blocks until it gets the answer.
        var answers = new Thread(() =>
        {
            while (!Volatile.Read(ref isOver))
            {
                if (other.FindQuestion() is { } question)
                    other.Answer(question, "Mara");
                else
                    Thread.Sleep(1);
            }
        });
        answers.Start();
        try
        {
            var pasted = "";
            for (var frame = 0; frame < 200 && pasted == ""; frame++)
            {
                loop.RunFrame();
                pasted = host.Get<IClipboard>().Text;
            }
            Assert.Equal("Mara", pasted);
        }
        finally
        {
            // The thread must have ended before `other` is disposed, since it uses the same
            // connection.
            Volatile.Write(ref isOver, true);
            answers.Join();
        }
    });

    [WindowFact]
    public void MinimisedTheGameRestsUnlessItIsNeeded() => Run((host, loop) =>
    {
        loop.RunFrame();
        host.RunsMinimised = true;
        PushWindow(SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED);
        // While the game is needed, the minimised window still counts a frame. Afterwards
        // `RunFrame` goes on returning true, but the host is paused and the clock stands until the
        // window is restored.
        var frame = host.Clock.Frame;
        Assert.True(loop.RunFrame());
        Assert.Equal((false, ++frame), (host.Paused, host.Clock.Frame));
        host.RunsMinimised = false;
        Assert.True(loop.RunFrame());
        Assert.Equal((true, frame), (host.Paused, host.Clock.Frame));
        PushWindow(SDL_EventType.SDL_EVENT_WINDOW_RESTORED);
        loop.RunFrame();
        Assert.Equal((false, frame + 1), (host.Paused, host.Clock.Frame));
    });

    /// <summary>Some systems don't return to the main loop before the player lets go of the window's border.</summary>
    [WindowFact]
    public void TheGameGoesOnWhileItsWindowIsDragged() => Run((host, loop) =>
    {
        loop.RunFrame();
        var frame = host.Clock.Frame;
        for (var i = 0; i < 3; i++)
        {
            // No `RunFrame` is called here, so the frame has to run within the push itself. SDL
            // sets the 1 on events that it sends during a live resize; without it, no frame runs.
            PushWindow(SDL_EventType.SDL_EVENT_WINDOW_EXPOSED, 1);
            Assert.Equal(++frame, host.Clock.Frame);
        }
        PushWindow(SDL_EventType.SDL_EVENT_WINDOW_EXPOSED);
        Assert.Equal(frame, host.Clock.Frame);
    });

    /// <summary>Window managers have keys and buttons of their own for it.</summary>
    [WindowFact]
    public void OneKeyLeavesTheFullScreenThatTheSystemHasSet() => Run((host, loop) =>
    {
        loop.RunFrame();
        PushWindow(SDL_EventType.SDL_EVENT_WINDOW_ENTER_FULLSCREEN);
        loop.RunFrame();
        // The setting has followed the system, so one F11 switches it off. Had it stayed false,
        // that key would switch it on instead.
        Assert.True(host.Get<Graphics>().FullScreen);
        // Written out because `Press` takes a typed character, and F11 types none.
        Push(new SDL_Event
        {
            key = new()
            {
                type = SDL_EventType.SDL_EVENT_KEY_DOWN, scancode = SDL_Scancode.SDL_SCANCODE_F11, key = SDL_Keycode.SDLK_F11, down = true,
            },
        });
        loop.RunFrame();
        Assert.False(host.Get<Graphics>().FullScreen);
    });

    [WindowFact]
    public void ABrokenMeshIsToldAndTheRestIsDrawn() => Run((host, loop) =>
    {
        var told = new List<string>();
        host.Logged += (_, text) => told.Add(text);
        using var _ = host.Enter();
        var camera = new Camera { Ground = Camera.Background.Color, BackgroundColor = Color.Black, Object = { Position = new(0, 0, -2) } };
        host.Scenes.Current.Add(camera);
        var square = new Mesh { Vertices = [new(-9, -9, 0), new(-9, 9, 0), new(9, 9, 0), new(9, -9, 0)], Triangles = [0, 1, 2, 0, 2, 3] };
        host.Scenes.Current.Add(new MeshRenderer(square, new Material(Shader.Clear) { Color = new(0, 1, 0) }));
        // Index 2 points past the two vertices. The mesh is met in two frames, but must be
        // reported only once.
        host.Scenes.Current.Add(new MeshRenderer(
            new Mesh("Torn") { Vertices = [new(-1, 0, 0), new(1, 1, 0)], Triangles = [0, 1, 2] }, new Material(Shader.Clear)));
        loop.RunFrame();
        loop.RunFrame();
        Assert.Contains("Torn", Assert.Single(told));
        var picture = loop.Capture();
        Assert.Equal([0, 255, 0], picture.Pixels.AsSpan(((360 * 1280) + 640) * 4, 3).ToArray());
    });

    [WindowFact]
    public void WhatAFormerSceneShowedLeavesTheDevice() => Run((host, loop) =>
    {
        host.Scenes.Register("Room", scene =>
        {
            var map = new Texture(2, 2, new byte[16], "Map");
            var material = new Material(Shader.Clear);
            material.SetTexture("_MainTex", map);
            scene.Add(new Camera());
            scene.Add(
                new MeshRenderer(new Mesh { Vertices = [new(-9, -9, 2), new(-9, 9, 2), new(9, 9, 2)], Triangles = [0, 1, 2] }, material));
        });
        var gl = _window.Gl;
        var counts = new List<int>();
        // Each load makes a new texture. Were the former ones kept, the count after load 40 would
        // exceed that after load 3 by 37.
        for (var i = 0; i < 40; i++)
        {
            host.Scenes.Load("Room");
            for (var frame = 0; frame < 3; frame++)
                loop.RunFrame();
            counts.Add(Enumerable.Range(1, 1000).Count(id => gl.IsTexture((uint)id)));
        }
        Assert.InRange(counts[^1], 1, counts[2]);
    });

    [WindowFact]
    public void TheSystemGetsBackWhatAFormerSceneHeld() => Run((host, loop) =>
    {
        const long Size = 256 << 20;
        // 4096 arrays of 64 KiB make 256 MiB. Each stays below the 85,000 bytes from which .NET
        // uses the large object heap.
        host.Scenes.Register(
            "Large", scene => scene.Add(new Hoard { Things = [.. Enumerable.Range(0, 4096).Select(_ => new byte[Size / 4096])] }));
        host.Scenes.Register("Small", _ => { });
        var large = HeldAfter("Large");
        // Three quarters, 192 MiB, must be gone; the rest is leeway.
        Assert.InRange(HeldAfter("Small"), 0, large - (Size * 3 / 4));

        long HeldAfter(string scene)
        {
            host.Scenes.Load(scene);
            for (var frame = 0; frame < 12; frame++)
                loop.RunFrame();
            // Tells the state at the last collection, and the test starts none itself: after
            // "Small", one has to happen within the 12 frames.
            return GC.GetGCMemoryInfo(GCKind.Any).TotalCommittedBytes;
        }
    });

    [WindowFact]
    public void ClosedWhileASceneLoadsTheRunEnds() => Run((host, loop) =>
    {
        host.Scenes.Register("Slow", _ => { });
        // Holds the scene back, so that it is still loading when the window is closed.
        host.Scenes.Load("Slow").AllowActivation = false;
        Assert.True(loop.RunFrame());
        PushWindow(SDL_EventType.SDL_EVENT_WINDOW_CLOSE_REQUESTED);
        Assert.False(loop.RunFrame());
        Assert.False(loop.RunFrame());
        Assert.True(host.IsQuitting);
    });

    private sealed class Hoard : Component
    {
        public required byte[][] Things { get; init; }
    }

    private void Run(Action<Host, GameLoop> test) => thread.Do(_ =>
    {
        // A separate window: closing it must not close that of the other tests.
        using var window = _window = new NativeWindow("Duskroll tests", 1280, 720);
        // Disposal runs in reverse: first the loop, then the host, and last the window that both
        // work with.
        using var host = new Host(_time);
        using var loop = new GameLoop(host, window);
        // Takes what opening the window has queued before the test adds events of its own.
        window.ReadEvents(host);
        test(host, loop);
    });

    /// <summary>
    /// SDL copies the event into its queue, so a pointer to the parameter is enough.
    /// </summary>
    private static unsafe void Push(SDL_Event input) => SDL_PushEvent(&input);

    /// <summary>
    /// Aims at the window whose GL context is current on this thread, which under `Run` is the
    /// test's own.
    /// </summary>
    private static unsafe void PushWindow(SDL_EventType type, int data = 0) => Push(new SDL_Event
    {
        window = new() { type = type, windowID = SDL_GetWindowID(SDL_GL_GetCurrentWindow()), data1 = data },
    });

    private static void Click(bool down) => Push(new SDL_Event
    {
        button = new()
        {
            type = down ? SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN : SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP, button = 1, down = down,
            x = 100, y = 20,
        },
    });

    private static void Touch(SDL_EventType type, ulong finger, float x, float y) => Push(new SDL_Event
    {
        tfinger = new() { type = type, fingerID = (SDL_FingerID)finger, x = x, y = y },
    });

    /// <summary>
    /// Sends no release, so the key stays held. `place` is the key's position and `typed` what the
    /// layout makes of it; for such keys SDL's key code is the character's number, 97 for 'a'.
    /// </summary>
    private static void Press(SDL_Scancode place, char typed, SDL_Keymod held) => Push(new SDL_Event
    {
        key = new() { type = SDL_EventType.SDL_EVENT_KEY_DOWN, scancode = place, key = (SDL_Keycode)(uint)typed, mod = held, down = true },
    });
}
