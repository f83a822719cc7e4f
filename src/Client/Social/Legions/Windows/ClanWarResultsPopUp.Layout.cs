/*
 * Builds the widgets of the war's result and translates the window's state into them. Build runs
 * first and wires the claim button and the profile watch. Setup then calls ShowWar, ShowCrates
 * and, once the rank is known, ShowPlace, while ShowRun is called on each frame until the run is
 * over. Index i means the same threshold in _marks, _markSigns and _chests, so the three must keep
 * the same length and order. _crateCount must be set before the Show methods, because the button's
 * verb and the visible chests depend on it.
 */
using Duskroll.Crates;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;
using Duskroll.Players.Records;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Social.Legions.Windows;

public sealed partial class ClanWarResultsPopUp
{
    /// <summary>
    /// The bar keeps 60 free on both sides, so this is its width in a parent 1920 wide: 1920 - 120.
    /// Change it together with the bar's margins, or the marks no longer stand at their thresholds.
    /// </summary>
    private const float BarWidth = 1800;

    private readonly Rays _rays = new()
    {
        Anchor = Anchor.Centre, Position = new(0, -170), Size = new(3600), StopsPointer = false,
    };
    private readonly Label _title = new(
        Look.Title with { Size = 150, Weight = 900, Spacing = 6, Shadow = new(0, 6), Align = Engine.Text.TextAlign.Centre })
    {
        Anchor = Anchor.Top, Position = new(0, -56), Size = new(1500, 150), Wraps = false,
    };
    private readonly Corner _own = new(isOwn: true);
    private readonly Corner _other = new(isOwn: false);
    private readonly WarBar _bar = new() { Anchor = Anchor.TopEdge, Margins = new(60, 392, 60, 0), Height = 30 };
    /// <summary>
    /// Offsets count from the centre: 1/3 gives (1/3 - 0.5) * 1800 = -300, 0.5 gives 0 and 2/3
    /// gives 300. The height of -407 is the middle of the bar, 392 plus half of 30.
    /// </summary>
    private readonly Mark[] _markSigns =
    [
        .. _marks.Select(
            static mark => new Mark { Anchor = Anchor.Top, Pivot = new(0.5f), Position = new((mark - 0.5f) * BarWidth, -407) }),
    ];
    /// <summary>
    /// In the order of the marks, so the big chest in the middle belongs to the threshold at one
    /// half.
    /// </summary>
    private readonly ClanWarChestDetails[] _chests =
    [
        new() { Anchor = Anchor.Bottom, Position = new(-312, 44), Size = new(280, 360) },
        new(isBig: true) { Anchor = Anchor.Bottom, Position = new(0, 44), Size = new(330, 420) },
        new() { Anchor = Anchor.Bottom, Position = new(312, 44), Size = new(280, 360) },
    ];
    private readonly Panel _place = new(Look.Plate)
    {
        Anchor = Anchor.BottomLeft, Position = new(40, 44), Size = new(420, 92), Active = false,
    };
    private readonly Label _bonus = new(Look.Strong with { Color = Look.Good })
    {
        Anchor = Anchor.TopLeft, Position = new(26, -12), Size = new(380, 36), Wraps = false,
    };
    private readonly Label _rank = new(Look.Note with { Size = 21 })
    {
        Anchor = Anchor.BottomLeft, Position = new(26, 12), Size = new(380, 30), Wraps = false,
    };
    private readonly MainButton _claimButton = new("");

    protected override void Build()
    {
        _place.Children = [_bonus, _rank];
        _claimButton.Run = ClaimRewards;
        // The profile itself is ignored; its change is just the occasion to look whether the
        // crates are gone.
        Components.Add(new ProfileWatch(_ => CloseWhenCollected()));
        Children =
        [
            _rays, _title,
            new Label(Texts.WarIsOver, Look.Strong with { Shadow = new(0, 2) })
            {
                Anchor = Anchor.Top, Position = new(0, -206), Wraps = false,
            },
            _own, _other, _bar, .. _markSigns, .. _chests, _place, _claimButton,
        ];
    }

    private void ShowWar(UserProfile.ClanWar war)
    {
        // A draw counts as a victory.
        var isVictory = war.ClanModifiedScore >= war.OpponentModifiedScore;
        (_title.Text, _title.Color, _rays.Active) = (isVictory ? Texts.Victory : Texts.Defeat, isVictory ? Look.Gold : Look.Ink, isVictory);
        _own.Show(war.clanName, war.clanBadgeBg, war.clanBadgePattern, war.ClanModifiedScore);
        _other.Show(war.opponentName, war.opponentBadgeBg, war.opponentBadgePattern, war.OpponentModifiedScore);
        (_claimButton.Verb, _claimButton.Style) = _crateCount > 0 ? (Ui.Texts.Collect, MainButton.Claim) : (Texts.GoOn, MainButton.Amber);
        // Hides the place of an earlier war until the new rank arrives. Setup asks for the rank
        // after this call, so an immediate answer stays visible.
        _place.Active = false;
    }

    private void ShowCrates(IReadOnlyList<UniqueId> crates, float multiple)
    {
        // _crateCount is already limited to the number of crates and of marks, so both indices are
        // valid. Setup calls this with a multiple of 0 first and again with the real one.
        for (var i = 0; i < _crateCount; i++)
            _chests[i].Setup(App.Chests.Get(crates[i]), _warLevel, multiple);
    }

    private void ShowPlace(int rank, float multiple)
    {
        // Without a bonus the place stays hidden too. A multiple of 0.15 is shown as 15.
        _place.Active = multiple > 0;
        (_bonus.Text, _rank.Text) =
            (Texts.MoreForPlace.GetLocalized($"{MathF.Round(multiple * 100)}"), Texts.PlaceOfAll.GetLocalized($"{rank}"));
    }

    private void ShowRun(float share, bool isOver)
    {
        _bar.Share = share;
        for (var i = 0; i < _marks.Length; i++)
        {
            _markSigns[i].IsPassed = share > _marks[i];
            // With two crates and a share of 0.4 the first chest is there, the second waits for
            // the end and the third stays hidden. At the end each crate appears, even if the bar
            // stopped short of its mark.
            var isThere = i < _crateCount && (isOver || share > _marks[i]);
            if (_chests[i].Active != isThere)
                _chests[i].Active = isThere;
        }
        // The button comes when the run and the short rest after it are over, and goes again when
        // Setup restarts the run.
        if (_claimButton.Active != isOver)
            _claimButton.Active = isOver;
    }

    /// <summary>Name, badge and score of a legion, above its end of the bar.</summary>
    private sealed class Corner : Widget
    {
        private readonly BadgeItemUI _badge = new(88);
        private readonly Label _name = new(Look.Title with { Size = 29, Spacing = 0, Shadow = new(0, 2) })
        {
            HasMarkup = false, Wraps = false,
        };
        private readonly Counter _score = new(Look.Value with { Size = 64, Weight = 900, Shadow = new(0, 4) }) { Wraps = false };

        public Corner(bool isOwn)
        {
            var edge = isOwn ? Anchor.TopLeft : Anchor.TopRight;
            // Mirrors the horizontal offsets: 104 from the left edge becomes -104 from the right
            // one. The name is aligned before the score, which copies its alignment.
            var way = isOwn ? 1 : -1;
            (Anchor, Position, Size) = (edge, new(60 * way, -264), new(620, 112));
            (_badge.Anchor, _name.Anchor, _score.Anchor) = (edge, edge, edge);
            (_name.Position, _name.Size, _name.Align) = (new(104 * way, 4), new(500, 40), isOwn ? Anchor.Left : Anchor.Right);
            (_score.Position, _score.Size, _score.Align, _score.Color) =
                (new(104 * way, -32), new(400, 72), _name.Align, isOwn ? Look.Ally : Look.Enemy);
            Children = [_badge, _name, _score];
        }

        public void Show(string? name, UniqueId background, UniqueId pattern, long score)
        {
            _badge.UpdateBadge(background, pattern);
            (_name.Text, _score.Value) = (name ?? "", score);
            _score.CountUp();
        }
    }

    /// <summary>
    /// Paints the enemy's colour over the full width, the own legion's share over it from the left,
    /// and a divider where they meet.
    /// </summary>
    private sealed class WarBar : Widget
    {
        private static readonly PanelStyle _part = new(Color.White) { Cut = 8 };

        public float Share { get; set => SetPainted(ref field, value); }

        protected override void Paint(Painter painter)
        {
            // The share runs from 0 to 1. At 0.5 a bar of 1800 is split at 900, with the divider
            // from 897 to 903.
            var middle = Rect.Width * Share;
            painter.Panel(Rect, _part, Look.Enemy);
            if (middle > 1)
                painter.Panel(Rect with { Width = middle }, _part, Look.Ally);
            painter.Fill(new(Rect.X + middle - 3, Rect.Y, 6, Rect.Height), Look.Night);
        }
    }

    /// <summary>A threshold on the bar; flashes when the bar passes it.</summary>
    private sealed class Mark : Widget
    {
        private const float FlashTime = 0.4f;

        private static readonly PanelStyle _style = new(Look.Night) { Cut = 14, Border = 4, BorderColor = Look.Gold };
        private static readonly Picture _tick = Icons.Get("tick");

        /// <summary>
        /// Seconds left of the flash; 0 at rest.
        /// </summary>
        private float _flash;

        public Mark() => Size = new(44, 56);

        public bool IsPassed
        {
            get;
            set
            {
                // Compares with the old value, so it must come before SetPainted stores the new
                // one. ShowRun assigns this on every frame, and only the step from false to true
                // may start a flash.
                if (value && !field)
                    _flash = FlashTime;
                SetPainted(ref field, value);
            }
        }

        protected override void OnFrame()
        {
            if (_flash <= 0)
                return;
            // Stopping at exactly 0 makes the last step below set the scale back to exactly 1.
            _flash = MathF.Max(0, _flash - Clock.UnscaledDelta);
            // Shrinks evenly from one and a half times the size: with 0.2 seconds left the scale
            // is 1.25.
            Scale = 1 + (0.5f * _flash / FlashTime);
        }

        protected override void Paint(Painter painter)
        {
            painter.Panel(Rect, _style);
            if (IsPassed)
                painter.Picture(Rect.Inset(8), _tick, Look.Gold);
        }
    }
}
