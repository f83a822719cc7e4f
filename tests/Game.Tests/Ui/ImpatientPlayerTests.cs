/*
 * Plays random input against ten screens of four windows until an hour of game time has passed.
 * Each round performs a burst of actions, lets the animations run out and checks that no window is
 * half open or left behind. At the end the back key alone must lead to the home screen. Input and
 * layout draw from one seeded Random, so an additional draw anywhere changes all that follows it.
 */
using System.Numerics;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Ui;

namespace Duskroll.Tests.Ui;

public sealed class ImpatientPlayerTests
{
    private const int WindowCount = 40;

    /// <summary>A monkey test: random input for an hour of game time. After each burst the menus come to rest, and the back key leads
    /// home.</summary>
    [Fact]
    public void NoHourOfRandomClicksLeavesTheMenusStuck()
    {
        using var menus = new Menus();
        var (player, manager) = (menus.Player, menus.Manager);
        var random = new Random(7);
        // The callbacks below capture these lists while they are still empty. That works because
        // they index them on a click, and by then all 40 windows and the screens exist.
        List<Door> windows = [];
        List<UIScreen> screens = [];
        for (var i = 0; i < WindowCount; i++)
        {
            windows.Add(menus.Add(new Door(
                random,
                on: () => manager.AppendWindow(windows[random.Next(WindowCount)]),
                away: () => manager.ShowScreen(screens[random.Next(screens.Count)]),
                again: () => manager.ShowScreen(manager.Top))
            {
                Name = $"Door{i}",
            }));
        }
        screens.AddRange(windows.Chunk(4).Select((group, i) => menus.Screen($"Screen{i}", group)));
        manager.AppendWindow(windows[0]);

        var start = player.Host.Clock.Time;
        while (player.Host.Clock.Time - start < 3600)
        {
            // Performs 1 to 12 actions, since the loop includes zero.
            for (var i = random.Next(12); i >= 0; i--)
                Act(menus, random, windows);
            // Gives the animations 12 long frames, 3.6 seconds in all, to end before the check.
            player.Step(12, 0.3);
            AssertAtRest(manager, windows);
        }
        for (var i = 0; manager.Count > 1; i++)
        {
            // Turns a back key that goes round in circles into a failure instead of an endless
            // loop.
            Assert.True(i < 300, "The back key leads nowhere");
            player.Press(Key.Escape);
            player.Step(4, 0.2);
        }
        Assert.Same(menus.Home, manager.Top);
        Assert.True(menus.Home.IsActive());
        Assert.All(windows, w => Assert.False(w.Active));
    }

    private static void Act(Menus menus, Random random, List<Door> windows)
    {
        var player = menus.Player;
        var at = new Vector2(random.Next(player.Display.Width), random.Next(player.Display.Height));
        // Of eight equally likely cases, one is the back key, one the keyboard, one a queued
        // window, and the other five are mouse clicks.
        switch (random.Next(8))
        {
            case 0:
                player.Press(Key.Escape);
                break;
            case 1:
                player.Press(Key.Tab);
                player.Press(Key.Enter);
                break;
            case 2:
                menus.Manager.EnqueueWindow(windows[random.Next(WindowCount)], (WindowPriority)random.Next(24), null, 0);
                break;
            default:
                // Aims at buttons most of the time.
                var buttons = menus.Manager.Top?.Windows.SelectMany(w => w.GetAllBelow<Button>()).ToList() ?? [];
                // Three of four clicks go to a button of the top screen, if it has one; the rest
                // land anywhere on the display.
                if (buttons.Count > 0 && random.Next(4) > 0)
                    at = buttons[random.Next(buttons.Count)].Placement.GetBounds().Centre;
                player.Devices.Post(InputEvent.MouseDown(at));
                player.Devices.Post(InputEvent.MouseUp(at));
                break;
        }
        // The frame lasts less than 0.1 seconds, so the next action often falls into a running
        // animation.
        player.Step(1, random.NextDouble() * 0.1);
    }

    private static void AssertAtRest(ScreenManager manager, List<Door> windows)
    {
        var top = manager.Top!;
        Assert.All(
            top.Windows, w => Assert.True(w.ActiveInScene && !w.Appearing && !w.Dismissing && w.Alpha > 0.999f, $"{w.Name} is half open"));
        // Windows of covered screens may stay active, so the whole stack counts, not just the top
        // screen. An active window that belongs to none of them was forgotten when its screen
        // went.
        var shown = manager.Screens.SelectMany(s => s.Windows).ToHashSet();
        Assert.All(windows, w => Assert.True(!w.Active || shown.Contains(w), $"{w.Name} was left behind"));
    }

    /// <summary>A window with buttons that open another window or screen, show its own screen again, or close it.</summary>
    private sealed class Door : Window
    {
        /// <summary>
        /// The random position moves the buttons about, so that a click at the same place meets
        /// different ones.
        /// </summary>
        public Door(Random random, Action on, Action away, Action again) => Children =
        [
            new Panel(Look.Window)
            {
                Size = new(800, 500), Position = new(random.Next(-300, 300), random.Next(-200, 200)), Children =
                [
                    new Button("On") { Position = new(-200, 0), Clicked = on },
                    new Button("Away") { Clicked = away },
                    new Button("Again") { Position = new(200, 0), Clicked = again },
                    new CloseButton { Clicked = Back },
                ],
            },
        ];
    }
}
