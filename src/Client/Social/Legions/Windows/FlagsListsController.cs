/*
 * Lets the player put together a legion's badge from a background and a pattern. Two strips of
 * cells are filled from App's lists when the panel is made, and each strip keeps the index of its
 * current option. A click, a gain of focus and SetUp all end in Strip.Choose, which moves the
 * highlight and then calls the handler. Background and Pattern read the same index, so a handler
 * that asks for them sees the new choice.
 */
using Duskroll.Data;
using Duskroll.Engine.Interface;

namespace Duskroll.Social.Legions.Windows;

/// <summary>Editor for a legion's badge: a row of backgrounds and a row of patterns.</summary>
public sealed class FlagsListsController : Panel
{
    private readonly Strip<ClanBadgeBackgroundData> _backgrounds = new(static colours => colours.Sprite);
    private readonly Strip<ClanBadgePatternData> _patterns = new(static sign => sign.Sprite);

    public FlagsListsController() : base(Look.Plate)
    {
        Size = new(1330, 314);
        Children =
        [
            new Label(Texts.Colours, Look.Caption) { Anchor = Anchor.TopLeft, Position = new(24, -12), Wraps = false },
            new Label(Texts.Sign, Look.Caption) { Anchor = Anchor.TopLeft, Position = new(24, -156), Wraps = false },
            _backgrounds, _patterns,
        ];
        (_backgrounds.Anchor, _backgrounds.Position) = (Anchor.TopLeft, new(22, -46));
        (_patterns.Anchor, _patterns.Position) = (Anchor.TopLeft, new(22, -190));
        // Filling chooses the first option, so Background and Pattern have a value at once. No
        // handler is set yet, so that choice is not reported.
        _backgrounds.Fill(App.ClanBadgeBackgrounds);
        _patterns.Fill(App.ClanBadgePatterns);
    }

    public Action<ClanBadgeBackgroundData>? ClanBackgroundSelected
    {
        set => _backgrounds.Chosen = value;
    }

    public Action<ClanBadgePatternData>? ClanPatternSelected
    {
        set => _patterns.Chosen = value;
    }

    public ClanBadgeBackgroundData Background => _backgrounds.Current;

    public ClanBadgePatternData Pattern => _patterns.Current;

    /// <summary>Selects the parts of an existing badge.</summary>
    public void SetUp(UniqueId background, UniqueId pattern)
    {
        // With handlers set, this reports the background while the pattern is still the earlier
        // one.
        _backgrounds.Choose(App.ClanBadgeBackgrounds.IndexOf(background));
        _patterns.Choose(App.ClanBadgePatterns.IndexOf(pattern));
    }

    /// <summary>A row of options. Arrow keys move the selection and stop at the ends.</summary>
    private sealed class Strip<T>(Func<T, Picture?> picture) : HorizontalLayout where T : class
    {
        private readonly List<Cell> _cells = [];
        private IReadOnlyList<T> _all = [];
        private int _current;

        public Action<T>? Chosen { get; set; }

        public T Current => _all[_current];

        /// <summary>
        /// Call once, with a list that is not empty: cells are added to any earlier ones, and
        /// Current needs an element to return.
        /// </summary>
        public void Fill(IReadOnlyList<T> all)
        {
            (_all, Spacing, Stretch) = (all, 9, false);
            for (var i = 0; i < all.Count; i++)
            {
                // A copy for each turn; the lambdas would otherwise share i and pass all.Count.
                var index = i;
                var cell = new Cell(picture(all[i]), () => Choose(index));
                _cells.Add(cell);
                Object.AddChild(cell.Object);
            }
            Choose(0);
        }

        public void Choose(int index)
        {
            // With 5 options, -1 becomes 0 and 7 becomes 4.
            _current = Math.Clamp(index, 0, _all.Count - 1);
            for (var i = 0; i < _cells.Count; i++)
                _cells[i].IsChosen = i == _current;
            // Runs also when the same option is chosen again.
            Chosen?.Invoke(Current);
        }
    }

    private sealed class Cell : Button
    {
        private static readonly ButtonStyle _plain = new(Look.Field, Look.Ink);
        private static readonly ButtonStyle _chosen = new(Look.ChosenPlate with { Cut = Look.CutSmall }, Look.Ink);

        private readonly Action _choose;

        public Cell(Picture? picture, Action choose) : base(_plain)
        {
            _choose = Clicked = choose;
            Size = new(98);
            Children = [new Image(picture) { Anchor = Anchor.Fill, Margins = new(14), StopsPointer = false }];
        }

        public bool IsChosen
        {
            set => Style = value ? _chosen : _plain;
        }

        /// <summary>
        /// Moving the focus is enough to choose, without a click.
        /// </summary>
        protected override void GainFocus()
        {
            base.GainFocus();
            _choose();
        }
    }
}
