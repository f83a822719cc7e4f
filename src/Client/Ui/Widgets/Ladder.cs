using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Ui.Widgets;

/// <summary>Horizontal progress track with a mark and rewards for each step, such as ranks, levels or orders. It opens at the first reward
/// to collect, otherwise at the player's step.</summary>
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
            // Centres marks of different sizes on the same line.
            var band = value.Count > 0 ? value.Max(static s => s.Mark.Height) : 0;
            foreach (var step in value)
            {
                step.Width = StepWidth;
                step.Arrange(band);
            }
        }
    }

    /// <summary>Progress along the steps: 2.5 is halfway between the second and the third one.</summary>
    public float Reached
    {
        get => _track.Reached;
        set => _track.Reached = value;
    }

    /// <summary>Scrolls to the first reward to collect, otherwise to the player's step.</summary>
    public void GoToNext()
    {
        var ready = Steps.ToList().FindIndex(static s => s.IsReady);
        var place = ready >= 0 ? ready : (int)Reached;
        if (Steps.Count == 0)
            return;
        // Shows more of the following steps than of the previous ones.
        BringIntoView(Steps[Math.Clamp(place + StepsAhead, 0, Steps.Count - 1)], atOnce: true);
        BringIntoView(Steps[Math.Clamp(place, 0, Steps.Count - 1)], atOnce: true);
    }

    /// <summary>A step with its mark, texts and rewards.</summary>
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

        /// <summary>Whether it is the player's current step.</summary>
        public bool IsOwn
        {
            init => (_name.Color, _note.Color) = value ? (Look.AmberLight, Look.Amber) : (Look.Ink, Look.Muted);
        }

        internal float MarkMiddle { get; private set; }

        internal bool IsReady => Below.State == RewardTile.Stage.Ready || Above?.State == RewardTile.Stage.Ready;

        /// <summary>Positions the parts below each other; <paramref name="band"/> is the height reserved for the mark.</summary>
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
