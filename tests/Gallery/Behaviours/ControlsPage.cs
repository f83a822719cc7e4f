/*
 * Lays out a page of working controls on one canvas. Make composes it from builders that each
 * return a finished widget, with the behaviour attached as a component and wired by callbacks.
 * State such as the press count lives in variables those callbacks capture, not in fields. The
 * carousel puts off its setup with After, and the progress bar runs on its own repeating timer.
 */
using Duskroll.Engine.Interface;
using Duskroll.Ui;
using Duskroll.Ui.Unused;

namespace Duskroll.Gallery.Behaviours;

/// <summary>A carousel, tabs, hold buttons, counters and timers to try out.</summary>
public sealed class ControlsPage : GalleryPage
{
    public override string Name => "behaviours/controls";

    public override void Make(Scene scene)
    {
        scene.Add(new Canvas
        {
            Children =
            [
                new Panel(new PanelStyle(Look.Steel)) { Anchor = Anchor.Fill },
                MakeCarousel(),
                MakeTabs(),
                new VerticalLayout
                {
                    Anchor = Anchor.BottomRight, Position = new(-60, 60), Width = 820, Spacing = 26,
                    Children = [MakeHeld(), MakeSwitch(), MakeTimer(), MakeBar()],
                },
            ],
        });
    }

    private static Widget MakeCarousel()
    {
        var items = Enumerable.Range(1, 9).Select(i => (Widget)new Button($"Tank {i}", Look.Tile) { Size = new(280, 280) }).ToList();
        var chosen = new Label("", Look.Heading) { Anchor = Anchor.Top, Position = new(0, -10) };
        // The selection reports an index from 0 while the buttons count from 1, so index 3 reads
        // "Tank 4 is chosen".
        var selection = new ScrollViewSelection { Momentum = true, EventTankSelected = i => chosen.Text = $"Tank {i + 1} is chosen" };
        for (var i = 0; i < items.Count; i++)
        {
            // A for loop has one variable for all its rounds. Without this copy each click would
            // pass 9, the value after the last round.
            var index = i;
            ((Button)items[i]).Clicked = () => selection.SelectedOnClick(index);
        }
        var view = new ScrollView
        {
            Anchor = Anchor.TopEdge,
            Margins = new(60, 70, 60, 0),
            Height = 320,
            Horizontal = true,
            Vertical = false,
            Content = new HorizontalLayout { Spacing = 24, Children = items },
        };
        view.Components.Add(selection);
        // Waits for a later tick, when the returned view has been placed in the canvas.
        view.After(0, () => selection.SetUp(items, 3));
        return new Widget { Anchor = Anchor.TopEdge, Height = 420, Children = [chosen, view] };
    }

    private static Widget MakeTabs()
    {
        var tabs = new TabManager();
        var row = new HorizontalLayout { Anchor = Anchor.TopLeft, Position = new(24, -24), Spacing = 12 };
        var frame = new Panel(Look.Plate)
        {
            Anchor = Anchor.BottomLeft, Position = new(60, 60), Size = new(820, 520), Components = { tabs },
        };
        frame.Children = [row];
        for (var tier = 1; tier <= 4; tier++)
        {
            var button = new TierSelectItem($"{tier}") { Size = new(120, 80) };
            var page = new Label($"The tanks of tier {tier}", Look.Heading);
            // The row may hold nothing but TierSelectItem, or the cast in the click handler
            // throws. Pages therefore go into the frame, and tabs.Add pairs each with its button.
            row.Object.AddChild(button.Object);
            frame.Object.AddChild(page.Object);
            tabs.Add(button, page);
            // Added with += so that a handler tabs.Add may have set is kept.
            button.Clicked += () =>
            {
                // Clears each tab, the clicked one included, before selecting it, so a single tab
                // is marked whichever was chosen before.
                foreach (var other in row.Children.Cast<TierSelectItem>())
                    other.SetUnSelected();
                button.SetSelected();
            };
            // Marks the first tab without a click, so the page opens with one selected.
            if (tier == 1)
                button.SetSelected();
        }
        return frame;
    }

    private static Widget MakeHeld()
    {
        // The count is kept apart from the label, which the counter writes to as well: after three
        // presses and a run to 1,000, the next press shows 4.
        var (count, shown) = (0, new Label("0", Look.Heading));
        var counter = new NumberCounter(shown);
        var more = new Button("Hold for more", Look.Main) { Clicked = () => shown.Text = $"{++count}" };
        more.Components.Add(new RepeatedTouchPress { SecondsBetweenActions = 0.5, SpeedUpFactor = 1.3 });
        var count1000 = new Button("Count to 1,000") { Clicked = () => counter.StartCounting(0, 1000) };
        shown.Components.Add(counter);
        return new HorizontalLayout { Spacing = 20, Align = Anchor.Left, Stretch = false, Children = [more, count1000, shown] };
    }

    private static Widget MakeSwitch()
    {
        var (a, b) = (new Label("Day", Look.Heading), new Label("Night", Look.Heading with { Color = Look.Ink.Fade(0.5f) }));
        // The starting look has to match the first of the two states: Day in full colour with its
        // icon shown, Night faded with its icon inactive.
        var (sun, moon) = (new Image(Icons.Get("missions")) { Size = new(72, 72) }, new Image(Icons.Get("shield"))
        {
            Size = new(72, 72), Active = false,
        });
        var toogler = new Toogler { ToogleButtonA = sun.Object, LabelA = a, ToogleButtonB = moon.Object, LabelB = b };
        var toogle = new Button("Toogle") { Clicked = toogler.Toogle };
        toogle.Components.Add(toogler);
        return new HorizontalLayout { Spacing = 20, Align = Anchor.Left, Stretch = false, Children = [toogle, a, b, sun, moon] };
    }

    private static Widget MakeTimer()
    {
        var labels = Enumerable.Range(0, 4).Select(_ => new Label("00", Look.Heading)).ToArray();
        // The labels get their meaning by position, days first. The same four objects are then
        // spread into the row, so what the timer writes appears there.
        var timer = new AlertTimer { DayText = labels[0], HourText = labels[1], MinText = labels[2], SecText = labels[3] };
        var row = new HorizontalLayout { Spacing = 20, Children = [new Label("Ends in", Look.Note), .. labels] };
        row.Components.Add(timer);
        timer.Restart(100_000);
        return row;
    }

    private static Widget MakeBar()
    {
        var bar = new ProgressBar(800, 24);
        var groove = new Panel(Look.Bar) { Size = new(800, 24), Children = [bar] };
        // Taller than the groove, 40 against 24, so the marker stands out from the bar.
        var glow = new Panel(new PanelStyle(Color.White.Fade(0.6f)) { Radius = 12 }) { Anchor = Anchor.Left, Size = new(24, 40) };
        var follow = new FollowProgress { FollowTarget = groove };
        glow.Components.Add(follow);
        groove.Object.AddChild(glow.Object);
        groove.Every(0, 0.05f, () =>
        {
            // A step of 1 each 0.05 seconds takes the bar from 0 to 100 in 5 seconds, and the tick
            // after 100 starts over at 0. The marker takes the same value divided by 100 in the
            // same tick, so the two stay together.
            bar.Progress = bar.Progress >= 100 ? 0 : bar.Progress + 1;
            follow.SetProgress(bar.Progress / 100);
        });
        return groove;
    }
}
