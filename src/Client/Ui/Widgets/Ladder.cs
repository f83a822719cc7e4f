using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Ui.Widgets;

/// <summary>Steps along a line that fills with what the player has reached: ranks, levels, orders. Each has a mark on the line and
/// its rewards below it, or above as well. It scrolls sideways and opens where something can be taken, else at the player's
/// own step.</summary>
public sealed class Ladder : ScrollView
{
    private const float Gap = 10;
    private const int StepsAhead = 4;

    private readonly Track _track;

    public Ladder(float stepWidth = 232)
    {
        (Horizontal, Vertical, HasBar) = (true, false, false);
        Content = _track = new Track { Spacing = 0 };
        StepWidth = stepWidth;
    }

    public float StepWidth { get; }

    public IReadOnlyList<Step> Steps
    {
        get => _track.Steps;
        set
        {
            foreach (var step in _track.Steps)
                step.Object.Destroy();
            _track.Steps = value;
            _track.Children = value;
            // Larger marks lie on the same line as the others.
            var band = value.Count > 0 ? value.Max(static s => s.Mark.Height) : 0;
            foreach (var step in value)
            {
                step.Width = StepWidth;
                step.Arrange(band);
            }
        }
    }

    /// <summary>How far the line is filled: 2.5 is half way from the second step to the third.</summary>
    public float Reached
    {
        get => _track.Reached;
        set => _track.Reached = value;
    }

    /// <summary>Brings the step into sight that matters most now.</summary>
    public void GoToNext()
    {
        var ready = Steps.ToList().FindIndex(static s => s.IsReady);
        var place = ready >= 0 ? ready : (int)Reached;
        if (Steps.Count == 0)
            return;
        // There is more to see of what comes than of what was.
        BringIntoView(Steps[Math.Clamp(place + StepsAhead, 0, Steps.Count - 1)], atOnce: true);
        BringIntoView(Steps[Math.Clamp(place, 0, Steps.Count - 1)], atOnce: true);
    }

    /// <summary>One step: its mark, what stands below that in words, and its rewards.</summary>
    public sealed class Step : Widget
    {
        internal const float LineHeight = 14;

        private readonly Label _name;
        private readonly Label _note;

        public Step(Widget mark, string name, string note, RewardTile below, RewardTile? above = null)
        {
            (Mark, Above, Below) = (mark, above, below);
            Children =
            [
                .. above == null ? (Widget[])[] : [above], mark, below,
                _name = new Label(name, Look.Strong with { Size = 19, Weight = 700 })
                {
                    Align = Anchor.Centre, Wraps = false, Active = name.Length > 0,
                },
                _note = new Label(note, Look.Small with { Weight = 600 })
                {
                    Align = Anchor.Centre, Wraps = false, Active = note.Length > 0,
                },
            ];
        }

        public Widget Mark { get; }

        public RewardTile? Above { get; }

        public RewardTile Below { get; }

        /// <summary>Where the player is.</summary>
        public bool IsOwn
        {
            init => (_name.Color, _note.Color) = value ? (Look.AmberLight, Look.Amber) : (Look.Ink, Look.Muted);
        }

        internal float MarkMiddle { get; private set; }

        internal bool IsReady => Below.State == RewardTile.Stage.Ready || Above?.State == RewardTile.Stage.Ready;

        /// <summary>Puts all below one another, the mark in the middle of a band of this height.</summary>
        internal void Arrange(float band)
        {
            var top = 0f;
            if (Above != null)
                Place(Above, Above.Height + Gap);
            MarkMiddle = top + (band / 2);
            (Mark.Anchor, Mark.Position) = (Anchor.Top, new(0, (Mark.Height / 2) - MarkMiddle));
            top += band + Gap;
            if (_name.Active)
                Place(_name, 26);
            if (_note.Active)
                Place(_note, 34);
            Place(Below, Below.Height);
            Height = top;

            void Place(Widget part, float room)
            {
                if (part is Label)
                    part.Size = new(Width - 8, 28);
                (part.Anchor, part.Position) = (Anchor.Top, new(0, -top));
                top += room;
            }
        }
    }

    private sealed class Track : HorizontalLayout
    {
        private static readonly PanelStyle _done = new(Look.AmberLight, Look.AmberDark);

        public IReadOnlyList<Step> Steps { get; set; } = [];

        public float Reached { get; set => SetPainted(ref field, value); }

        protected override void Paint(Painter painter)
        {
            if (Steps.Count == 0)
                return;
            var width = Rect.Width / Steps.Count;
            var line = new Rect(Rect.X, Rect.Top - Steps[0].MarkMiddle - (Step.LineHeight / 2), Rect.Width, Step.LineHeight);
            painter.Fill(line, Look.Groove);
            painter.Panel(line with { Width = Math.Clamp((Reached - 0.5f) * width, 0, line.Width) }, _done);
        }
    }
}
