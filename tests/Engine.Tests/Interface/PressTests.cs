/*
 * Replays timed mouse presses on a button that comes up at 0 s and counts the clicks it reports.
 * Each row of the table describes one flow of presses, and CountHeard plays it frame by frame
 * against a fresh Player. The theory runs the whole table at three frame rates, because the count
 * must not depend on how time is cut into frames.
 */
using System.Linq;
using System.Numerics;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;

namespace Duskroll.Engine.Tests.Interface;

/// <summary>Which presses count on a button that has just come up.</summary>
public sealed class PressTests
{
    /// <summary>
    /// Rows without Heard expect no click. In the first row the presses fall at 0.2 s and 0.65 s,
    /// and one of them counts.
    /// </summary>
    private static readonly Flow[] _flows =
    [
        new("A price, too soon and then again") { First = 0.2, Every = 0.45, Presses = 2, Heard = 1 },
        new("A price, half a second after the last shot") { Fires = true, First = 0.5, Heard = 1 },
        new("A price, firing on") { Fires = true, Every = 0.45, Presses = 10 },
        new("A price, firing on and aiming elsewhere in between") { Fires = true, Every = 0.3, Presses = 20, Aims = true },
        new("A price, in a hang") { First = 0.3, Hang = 0.1 },
        new("A card, firing on") { IsFree = true, Fires = true, First = 0.4, Heard = 1 },
        new("Continue, in the time to read it and then again") { ReadTime = 1, First = 0.6, Presses = 2, Heard = 1 },
        new("Continue, impatiently") { ReadTime = 1, First = 0.6, Every = 0.25, Presses = 3, Heard = 1 },
        new("Continue, firing on") { ReadTime = 1, Fires = true, Every = 0.25, Presses = 9 },
    ];

    [Theory]
    [InlineData(20)]
    [InlineData(30)]
    [InlineData(60)]
    public void APressCountsWhenThePlayerCouldReadTheButton(int frameRate) => Assert.Equal(
        _flows.Select(static flow => (flow.What, flow.Heard)), _flows.Select(flow => (flow.What, CountHeard(flow, 1.0 / frameRate))));

    private static int CountHeard(Flow flow, double frame)
    {
        using var player = new Player();
        var heard = 0;
        var button = new Offer(flow.IsPaid) { ReadTime = flow.ReadTime, Clicked = () => heard++ };
        var other = new Button("Other") { Position = new(-500, 0) };
        player.Show(new Widget { Anchor = Anchor.Fill, Children = [button, other] });
        var (place, aside) = (button.Placement.GetBounds().Centre, other.Placement.GetBounds().Centre);
        // With Aims, odd presses go to the other button. First 0.2 and Every 0.3 give 0.2 s here,
        // 0.5 s aside, 0.8 s here again.
        var times = Enumerable.Range(0, flow.Presses).Select(i => (flow.First + (i * flow.Every), flow.Aims && i % 2 == 1 ? aside : place));
        // The loop below looks only at the head of the queue, so the times must ascend; both early
        // shots come before 0 s.
        var presses = new Queue<(double Time, Vector2 At)>(flow.Fires ? [(-0.35, place), (-0.05, place), .. times] : times);
        // The end at 6 s leaves room for the latest press in the table, at 0.2 + 19 * 0.3 = 5.9 s.
        for (var (time, step) = (-1.0, 0.0); time < 6; time += step)
        {
            button.Active = time >= 0;
            // The frame in which Hang falls is stretched to 0.3 s. For a Hang of 0.1 it also takes
            // in the press at 0.3 s. The default of -1 stretches the very first frame, long before
            // the button is up.
            step = time <= flow.Hang && flow.Hang < time + frame ? 0.3 : frame;
            // A press is posted ahead of the step that covers its time, so a long frame receives
            // it at its start.
            while (presses.TryPeek(out var press) && press.Time < time + step)
            {
                player.Devices.Post(InputEvent.MouseDown(press.At));
                player.Devices.Post(InputEvent.MouseUp(press.At));
                presses.Dequeue();
            }
            player.Step(1, step);
        }
        return heard;
    }

    /// <summary>The button comes up at 0 s.</summary>
    private sealed record Flow(string What)
    {
        public double ReadTime { get; init; } = Button.UsualReadTime;

        public bool IsFree { get; init; }

        /// <summary>
        /// A row that sets its own ReadTime, like those for Continue, is not paid even though
        /// IsFree is false.
        /// </summary>
        public bool IsPaid => !IsFree && ReadTime == Button.UsualReadTime;

        /// <summary>Whether the player fires until then.</summary>
        public bool Fires { get; init; }

        public double First { get; init; } = 0.2;

        public double Every { get; init; } = 0.5;

        public int Presses { get; init; } = 1;

        /// <summary>Whether every second press hits another button.</summary>
        public bool Aims { get; init; }

        /// <summary>Time of a frame that takes 0.3 s.</summary>
        public double Hang { get; init; } = -1;

        public int Heard { get; init; }
    }

    private sealed class Offer(bool isPaid) : Button("Offer")
    {
        protected internal override bool IsPaid => isPaid;
    }
}
