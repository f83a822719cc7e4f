/*
 * Lays out the results of a league week and fills them in. Build creates the widgets, so it has to
 * run before the other methods use them. ShowLeague compares the former league with the present
 * one, and ShowReport fills the caption, the player's place and the prizes. Celebrate plays the
 * sound and changes the place's number; it depends on ShowLeague, which switches the rays on for a
 * rise.
 */
using Duskroll.Engine.Animation;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Career.Windows;

public sealed partial class LeagueResetPopUp
{
    private static readonly TextStyle _headline =
        Look.Title with { Size = 92, Weight = 900, Spacing = 8, Color = Look.Gold, Align = TextAlign.Centre, Shadow = new(0, 4) };

    /// <summary>
    /// Used by both rows of tiles and by ShowReport's calculation of the width, which have to
    /// agree.
    /// </summary>
    private const float Gap = 22;

    private readonly GainTile _place = new(Icons.Get("scores"), "") { Size = new(350, 134) };
    private Label _leagueMessage = null!;
    private Widget _rays = null!;
    private Widget _previous = null!;
    private Image _previousLeague = null!;
    private Label _previousLeagueTitle = null!;
    private Image _newLeague = null!;
    private Label _newLeagueTitle = null!;
    private Widget _reward = null!;
    private Counter _leagueReward = null!;
    private Label _before = null!;
    private Label _caption = null!;
    private RowList<GainTile> _prizes = null!;

    protected override void Build()
    {
        (CoversGround, AllowEscape) = (true, true);
        // The tiles start at the size for prizes won; ShowReport changes it when it lists all
        // prizes.
        _prizes = new RowList<GainTile>(
            static () => new GainTile(Icons.Get("gold"), "") { Size = new(350, 134) },
            new HorizontalLayout { Spacing = Gap, Stretch = false });
        Children =
        [
            new Image(new("dusk/calm") { PointsAhead = true }) { Anchor = Anchor.Fill, Margins = new(-60), KeepsShape = false },
            _rays = new Rays { Position = new(0, 155), Size = new(4000) },
            _leagueMessage = new Label(_headline) { Anchor = Anchor.Top, Position = new(0, -44), Size = new(1700, 110), Wraps = false },
            _previous = new Widget
            {
                Position = new(-410, 140), Size = new(240, 260), Children =
                [
                    _previousLeague = new Image { Anchor = Anchor.Top, Size = new(186), StopsPointer = false, Alpha = 0.7f },
                    _previousLeagueTitle = new Label(Look.Note with { Align = TextAlign.Centre })
                    {
                        Anchor = Anchor.BottomEdge, Height = 36, Wraps = false,
                    },
                    new Chevrons { Anchor = Anchor.Right, Position = new(110, 26) },
                ],
            },
            _newLeague = new Image { Position = new(0, 155), Size = new(344), StopsPointer = false },
            _newLeagueTitle = new Label(Look.Title with { Size = 64, Weight = 900, Align = TextAlign.Centre })
            {
                Position = new(0, -76), Size = new(900, 80), Wraps = false,
            },
            _reward = new Widget
            {
                Position = new(500, 160), Size = new(460, 110), Children =
                [
                    new Image(Icons.Get("silver")) { Anchor = Anchor.Left, Position = new(-20, 0), Size = new(136), StopsPointer = false },
                    _leagueReward = new Counter(Look.Value with { Size = 78, Weight = 800 })
                    {
                        Anchor = Anchor.TopLeft, Position = new(118, 4), Size = new(340, 84), Wraps = false,
                    },
                    _before = new Label(Look.Strong with { Size = 24 })
                    {
                        Anchor = Anchor.BottomLeft, Position = new(120, -6), Size = new(400, 34), Wraps = false,
                    },
                ],
            },
            _caption = new Label(Look.Caption with { Size = 20, Align = TextAlign.Centre })
            {
                Position = new(0, -156), Size = new(1400, 32), Wraps = false,
            },
            new HorizontalLayout
            {
                Position = new(0, -256), Size = new(1860, 134), Spacing = Gap, Align = Anchor.Centre, Stretch = false,
                Children = [_place, _prizes],
            },
            new MainButton(Texts.Continue) { IsInMiddle = true, Clicked = Back },
        ];
        // Plays whenever the window is enabled. The former league starts at -150, close to the
        // middle, and slides left to -410 in 0.35 seconds. The present one stays invisible for
        // 0.25 seconds, then shrinks from 2.2 to slightly below its size and settles at 1 after
        // 0.55 seconds.
        Components.Add(new AnimationPlayer
        {
            PlaysWhenEnabled = true,
            Clips =
            {
                new("Come")
                {
                    { Curve.Smooth((0, 260), (0.35f, 0)), x => _previous.Position = new(-410 + x, 140) },
                    { Curve.Smooth((0, 2.2f), (0.25f, 2.2f), (0.45f, 0.94f), (0.55f, 1)), zoom => _newLeague.Zoom = zoom },
                    { Curve.Smooth((0, 0), (0.25f, 0), (0.4f, 1)), alpha => _newLeague.Alpha = alpha },
                },
            },
        });
    }

    /// <summary>
    /// A league without a label would otherwise end in a space, which would shift the centred text.
    /// </summary>
    private static string NameOf(LeagueData league) => $"{league.Title} {league.DisplayLabel}".TrimEnd();

    private void ShowLeague(LeagueData former, LeagueData league)
    {
        var isNew = league != former;
        // Leagues are compared by rank. A rise gets the golden headline and the rays, while the
        // former league appears after a fall as well. If nothing changed, the headline names the
        // league.
        _leagueMessage.Text = league > former ? Texts.NewLeague
            : league < former ? Texts.OtherLeague
            : Texts.StillIn.GetLocalized(league.Title);
        _leagueMessage.Color = league > former ? Look.Gold : Look.Ink;
        (_rays.Active, _previous.Active) = (league > former, isNew);
        (_previousLeague.Picture, _previousLeagueTitle.Text) = (former.Sprite, NameOf(former));
        (_newLeague.Picture, _newLeagueTitle.Text) = (league.Sprite, NameOf(league));
        _leagueReward.Value = league.RewardWin;
        // The former reward is mentioned only after a rise, where the comparison shows a gain.
        _before.Text = league > former ? Texts.ForEveryWinUp.GetLocalized($"{former.RewardWin:N0}") : Texts.ForEveryWin;
    }

    /// <summary>Shows the player's place and prizes; without any, the prizes of all places.</summary>
    private void ShowReport(int? score, List<TournamentRewardData> won, int earlierGold, string week)
    {
        // Gold from earlier weeks counts as a win too, so the player's place is shown even if the
        // last week brought no prize.
        var (hasFought, hasWon) = (_previousLeguePosition > 0, won.Count > 0 || earlierGold > 0);
        var points = Texts.WeekPoints.GetLocalized($"{score:N0}");
        // The order matters: a null score means that the result is unknown, so it is checked
        // before the place, or the week would be reported as not fought. Place and points go into
        // the caption only if nothing was won, because the tile that shows them is hidden then.
        _caption.Text = score == null ? week
            : !hasFought ? Texts.NotFought
            : hasWon ? week
            : Texts.WithoutPrize.GetLocalized($"{week} · {Texts.Place.GetLocalized($"{_previousLeguePosition}")} · {points}");
        // All prizes need the whole width.
        (_place.Active, _place.Word) = (hasWon, points);
        _place.Number.Format = static place => Texts.Place.GetLocalized($"{place}");
        // Prizes with a medal come first, as false sorts before true; within both groups the order
        // stays. A prize without a medal is named by its gold, like +50.
        var prizes = (hasWon ? won : App.TournamentRewards.AsEnumerable())
            .OrderBy(static prize => prize.Medal == null)
            .Select(static prize => (prize.Medal?.Sprite, Name: prize.Medal?.Title ?? $"+{prize.HCReward}", Reason: PlacesOf(prize)));
        // Added after the sorting, so the gold from earlier weeks is always the last tile.
        if (earlierGold > 0)
            prizes = prizes.Append((null, $"+{earlierGold}", Texts.EarlierWeeks));
        _prizes.Show(
            prizes.ToList(),
            static (tile, prize) =>
                (tile.Picture, tile.Number.Text, tile.Word) = (prize.Sprite ?? Icons.Get("gold"), prize.Name, prize.Reason));
        // The smaller size makes room for the prizes of all places: six tiles take 6 × 310 - 22 =
        // 1838 of the row's 1860.
        var size = hasWon ? new Vector2(350, 134) : new(288, 106);
        foreach (var tile in _prizes.Rows)
            tile.Size = size;
        // Every tile brings a gap except the last. Three small tiles need 3 × (288 + 22) - 22 =
        // 908.
        _prizes.Size = new((_prizes.Count * (size.X + Gap)) - Gap, size.Y);
    }

    /// <summary>
    /// A prize for a single place names it once; others name the first and the last place.
    /// </summary>
    private static string PlacesOf(TournamentRewardData prize) =>
        prize.FromPosition == prize.ToPosition
            ? Texts.Place.GetLocalized($"{prize.FromPosition}")
            : Texts.Places.GetLocalized($"{prize.FromPosition}", $"{prize.ToPosition}");

    private void Celebrate()
    {
        // The number starts at FarPlace and gets the real place half a second later, so the player
        // sees it change.
        _place.Number.Value = FarPlace;
        // A rise has its own sound, which takes precedence over the one for gold. Without either
        // the window opens silently.
        if (_rays.Active)
            App.GarageAudio?.PlayeMedalRewardSound();
        else if (_diamondsReward > 0)
            App.GarageAudio?.PlayRewardSound();
        After(0.5f, () => _place.Number.Value = _previousLeguePosition);
    }
}
