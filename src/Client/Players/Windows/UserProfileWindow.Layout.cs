/*
 * Builds the widgets of the profile window and fills in its level, statistics, league and medals.
 * Build arranges the frame, the area for turning the tank and the two lower panels, and takes the
 * rest from MakePerson, which calls MakeProgress and MakeNumbers in turn. These methods also
 * assign the fields that ShowLevel, ShowStats, ShowLeague and SetUpMedals write to, so the window
 * has to be built before it is filled. A derived window can replace the progress and the medals,
 * or add widgets to the name's row and below the numbers.
 */
using Duskroll.Career;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Events;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Players.Windows;

public partial class UserProfileWindow
{
    /// <summary>Width of the shade behind the player's name and progress.</summary>
    protected const float SideWidth = 860;

    private const float LegionWidth = 790;
    private const float BottomEdge = 40;
    /// <summary>
    /// Shared by the medals and the legion panel to keep them equally high. The legion panel ends
    /// 40 + 280 = 320 units above the lower edge, and TurnPad leaves 330 free there, so a larger
    /// value here needs a larger margin there.
    /// </summary>
    private const float BottomHeight = 280;

    /// <summary>
    /// Transparent, so that the legion's badge and name can be clicked without looking like a
    /// button.
    /// </summary>
    private static readonly ButtonStyle _clear = new(new(Color.Clear), Look.Ink);

    private Label _userName = null!;
    private Image _rank = null!;
    private Label _rankName = null!;
    private Image _flag = null!;
    private Label _country = null!;
    private BadgeItemUI _clanBadge = null!;
    private VerticalLayout _clanWords = null!;
    private Label _clanName = null!;
    private Label _clanTitle = null!;
    private Label _tankName = null!;
    private Label _levelText = null!;
    private Image _leagueImage = null!;
    private Label _leagueTitle = null!;
    private Label _leagueScore = null!;
    /// <summary>
    /// One counter for each total, in the order shared by MakeTotal and ShowStats.
    /// </summary>
    private Counter[] _totals = null!;
    private Label[] _shares = null!;
    private Panel _medalsPanel = null!;
    private BestMedal _cupMedal = null!;
    private BestMedal _weekMedal = null!;
    private Panel _legionPanel = null!;
    private HorizontalLayout _kickLine = null!;
    private RoleButton _promote = null!;
    private RoleButton _demote = null!;
    private RoleButton _kickOut = null!;
    private RoleButton _invite = null!;
    private RoleButton _viewClan = null!;

    /// <summary>Row with the player's name, for additional widgets.</summary>
    protected HorizontalLayout NameLine { get; } = new() { Height = 76, Spacing = 22, Align = Anchor.Left, Stretch = false };

    /// <summary>
    /// MakePerson and its helpers run inside this expression, so the fields they assign are ready
    /// once Children is set.
    /// </summary>
    protected override void Build() => Children =
    [
        new ColumnShade(SideWidth),
        new ScreenFrame(this, Texts.Profile) { HasGround = false, HidesBelow = true },
        new TurnPad(),
        .. MakePerson(-152),
        _medalsPanel = new Panel(Look.Plate)
        {
            Anchor = Anchor.BottomEdge, Height = BottomHeight, Children =
            [
                MakeCaption(Texts.Medals),
                new HorizontalLayout
                {
                    Anchor = Anchor.Fill, Margins = new(28, 50, 28, 20), Spacing = 20, Align = Anchor.Left,
                    Children = [_cupMedal = new BestMedal(), _weekMedal = new BestMedal()],
                },
            ],
        },
        _legionPanel = new Panel(Look.Plate)
        {
            Anchor = Anchor.BottomRight, Position = new(-40, BottomEdge), Size = new(LegionWidth, BottomHeight), Children =
            [
                MakeCaption(Texts.Legion),
                new VerticalLayout
                {
                    Anchor = Anchor.Fill, Margins = new(26, 56, 26, 26), Spacing = 20, Align = Anchor.Centre, Children =
                    [
                        new HorizontalLayout
                        {
                            Spacing = 18, Height = 89, Children =
                            [
                                _promote = new RoleButton(Texts.Promote, "raise", Look.Good) { Run = PromotePlayer },
                                _demote = new RoleButton(Texts.Demote, "arrow-down", Look.Muted) { Run = DemotePlayer },
                                _invite = new RoleButton(Texts.Invite, "add", Look.OnAmber, Look.Main) { Run = InvitePlayer },
                                _viewClan = new RoleButton(Texts.SeeLegion, "shield", Look.Ally) { Run = ShowLegionPopUp },
                            ],
                        },
                        _kickLine = new HorizontalLayout
                        {
                            Height = 89,
                            Children =
                            [
                                _kickOut = new RoleButton(Texts.SendAway, "close", Look.Bad, Look.Quiet) { Run = KickPlayer, Grow = 1 },
                            ],
                        },
                    ],
                },
            ],
        },
    ];

    /// <summary>Creates name, legion and statistics; <paramref name="top"/> is the vertical position of the name.</summary>
    protected IEnumerable<Widget> MakePerson(float top, params Widget[] belowNumbers)
    {
        // Sets the content of the row, so a derived window has to add its own widgets to NameLine
        // after this call.
        NameLine.Children = [_userName = new Label(Look.Title with { Size = 56, Capitals = false, Spacing = 0, Shadow = new(0, 3) })
        {
            // A name is the player's own text, so tags in it are to appear as plain characters.
            // The legion's name below is treated alike.
            HasMarkup = false, Wraps = false,
        }];
        // The list is built at once, not when it is enumerated, so the fields are assigned when
        // the method returns. The left column follows the given height: with -152 the words start
        // at -146, the legion at -292 and the progress at -384. The tank's name and the numbers
        // have fixed places and don't move with it.
        return
        [
            _rank = new Image { Size = new(116), StopsPointer = false, Anchor = Anchor.TopLeft, Position = new(60, top) },
            new VerticalLayout
            {
                Anchor = Anchor.TopLeft, Position = new(200, top + 6), Width = 900, Align = Anchor.Left, Stretch = false, Children =
                [
                    NameLine,
                    new HorizontalLayout
                    {
                        Height = 40, Spacing = 12, Align = Anchor.Left, Stretch = false, Children =
                        [
                            _flag = new Image { Size = new(42, 28), StopsPointer = false }, _country = MakeWord(400),
                            MakeWord(700, "·"), _rankName = MakeWord(700),
                        ],
                    },
                ],
            },
            new WaitButton("", _clear)
            {
                Anchor = Anchor.TopLeft, Position = new(60, top - 140), Size = new(520, 64), Shines = false, Run = ShowLegionPopUp,
                Children =
                [
                    _clanBadge = new BadgeItemUI(64) { Anchor = Anchor.Left },
                    _clanWords = new VerticalLayout
                    {
                        Anchor = Anchor.Fill, Align = Anchor.Left, Stretch = false, Children =
                        [
                            _clanName = new Label(Look.Strong with { Color = Look.Gold, Weight = 700, Shadow = new(0, 2) })
                            {
                                HasMarkup = false, Wraps = false,
                            },
                            _clanTitle = new Label(Look.Small with { Size = 20, Color = Look.Ink, Shadow = new(0, 2) }) { Wraps = false },
                        ],
                    },
                ],
            },
            .. MakeProgress(top - 232),
            _tankName = new Label(Look.Strong with { Shadow = new(0, 2) })
            {
                Anchor = Anchor.Right, Position = new(-550, -184), Size = new(600, 36), Align = Anchor.Right, Wraps = false,
            },
            MakeNumbers(belowNumbers),
        ];
    }

    /// <summary>Creates the level. The progress to the next one is only known for the own profile.</summary>
    protected virtual IEnumerable<Widget> MakeProgress(float top) =>
    [
        _levelText = new Label(Look.Strong with { Size = 24, Shadow = new(0, 2) })
        {
            Anchor = Anchor.TopLeft, Position = new(60, top), Size = new(430, 36), Wraps = false,
        },
    ];

    /// <summary>
    /// Writes to the label that only the base version of MakeProgress creates. A derived window
    /// that replaces that method without calling it has to override this one too, or the label is
    /// null here.
    /// </summary>
    protected virtual void ShowLevel(Profile profile) => _levelText.Text = profile.PlayerLevel.Title;

    /// <summary>Shows the last cup won and the best weekly place.</summary>
    protected virtual void SetUpMedals(Profile profile)
    {
        // A profile without a list of medals is treated like one with an empty list, and both
        // places show their notes for a missing medal.
        var medals = profile.Medals ?? [];
        // The order of the list decides: of several tournament medals the one nearest its end is
        // shown, without comparing their worth.
        var cup = medals.FindLast(static medal => App.Tournaments.Any(cup => cup.Medal == medal));
        var week = medals.FindLast(static medal => App.TournamentRewards.Any(prize => prize.Medal == medal));
        _cupMedal.Show(cup, cup == null ? Texts.NoCup : Texts.HighestCup);
        // Several steps of the rewards may share a medal, and the last of them gives the number:
        // if the steps up to place 3 and up to place 10 have the same one, the note says 10. The
        // search can't come up empty, because the medal was chosen by the same comparison.
        _weekMedal.Show(week, week == null
            ? Texts.NoWeek
            : Texts.AmongTheBest.GetLocalized($"{App.TournamentRewards.Last(prize => prize.Medal == week).ToPosition}"));
    }

    protected static Label MakeCaption(string text) =>
        new(text, Look.Caption) { Anchor = Anchor.TopLeft, Position = new(28, -18), Size = new(400, 28), Wraps = false };

    /// <summary>
    /// Each array is created just before Select runs over it, and the spread runs Select at once.
    /// MakeTotal and MakeShare can therefore put their labels into the arrays while the children
    /// are being collected. The caller's widgets follow below the last share.
    /// </summary>
    private Panel MakeNumbers(Widget[] below) => new(Look.MarkedPlate)
    {
        Anchor = Anchor.TopRight, Position = new(-40, -132), Size = new(480, 608), Children =
        [
            _leagueImage = new Image { Anchor = Anchor.TopLeft, Position = new(28, -24), Size = new(86), StopsPointer = false },
            _leagueTitle = new Label(Look.Heading with { Size = 28 })
            {
                Anchor = Anchor.TopLeft, Position = new(132, -28), Size = new(320, 40), Wraps = false,
            },
            _leagueScore = new Label(Look.Small with { Size = 21 })
            {
                Anchor = Anchor.TopLeft, Position = new(132, -68), Size = new(320, 30), Wraps = false,
            },
            new VerticalLayout
            {
                Anchor = Anchor.Fill, Margins = new(28, 124, 28, 22), Spacing = 6, Children =
                [
                    new Divider { Height = 14 },
                    new GridLayout
                    {
                        Height = 190, CellSize = new(212, 92), Columns = 2,
                        Children = [.. (_totals = new Counter[4]).Select((_, i) => MakeTotal(i))],
                    },
                    new Divider { Height = 14 },
                    .. (_shares = new Label[4]).Select((_, i) => MakeShare(i)),
                    .. below,
                ],
            },
        ],
    };

    private VerticalLayout MakeTotal(int index)
    {
        // Has to keep the order of the totals in ShowStats, as only the index connects a word with
        // its number: index 2 is Texts.Destroyed here and the kills there.
        string[] words = [Texts.Battles, Texts.Won, Texts.Destroyed, Texts.Lost];
        return new()
        {
            Children =
            [
                _totals[index] = new Counter(Look.Value with { Size = 42, Weight = 800 }) { Height = 52, Wraps = false },
                new Label(words[index], Look.Small) { Wraps = false },
            ],
        };
    }

    private Widget MakeShare(int index)
    {
        // Tied by index to the texts set in ShowStats: index 1 is Texts.PerLoss here and kills
        // divided by deaths there.
        string[] words = [Texts.PerBattle, Texts.PerLoss, Texts.Hits, Texts.Driven];
        return new Widget
        {
            Height = 36, Grow = 1, Children =
            [
                new Label(words[index], Look.Note with { Size = 22 }) { Anchor = Anchor.Fill, Align = Anchor.Left, Wraps = false },
                _shares[index] = new Label(Look.Value with { Size = 23 }) { Anchor = Anchor.Fill, Align = Anchor.Right, Wraps = false },
            ],
        };
    }

    private void ShowStats(Profile.BattleStats stats)
    {
        int[] totals = [stats.Fought, stats.Wins, stats.Kills, stats.Deaths];
        for (var i = 0; i < totals.Length; i++)
            _totals[i].Value = totals[i];
        // 30 kills in 12 battles give 2.5, shown with two decimals.
        _shares[0].Text = $"{Share(stats.Kills, stats.Fought):F2}";
        _shares[1].Text = $"{Share(stats.Kills, stats.Deaths):F2}";
        // Passes a fraction and not a percentage: 50 hits of 200 shots are 0.25.
        _shares[2].Text = Wording.Percent(Share(stats.ShotsHit, stats.ShotsFired), "F2");
        // Divided by 1000 and shown without decimals, so a distance of 12400 reads 12.
        _shares[3].Text = Texts.Kilometres.GetLocalized($"{stats.DistanceDriven / 1000:N0}");

        // A whole below 1 gives 0, which spares new players a display of NaN or infinity; 5 kills
        // without a death also give 0. The cast comes before the division, because dividing the
        // integers 1 and 2 would give 0 and not 0.5.
        static float Share(int part, int whole) => whole < 1 ? 0 : (float)part / whole;
    }

    private void ShowLeague(Profile profile)
    {
        var (league, score) = GetLeague(profile);
        (_leagueImage.Picture, _leagueTitle.Text) = (league.Sprite, $"{league.Title} {league.DisplayLabel}");
        _leagueScore.Text = Texts.PointsThisWeek.GetLocalized($"{score:N0}");
    }

    /// <summary>
    /// The text is left empty for the country and the rank, which are known only when a profile is
    /// shown. The dot between them is fixed.
    /// </summary>
    private static Label MakeWord(int weight, string text = "") =>
        new(text, Look.Strong with { Size = 24, Weight = weight, Shadow = new(0, 2) }) { Wraps = false };

    /// <summary>Rotates the tank by dragging.</summary>
    private sealed class TurnPad : Widget, Engine.Input.IDrag
    {
        /// <summary>
        /// Dragging over 100 units turns the tank by 40 degrees.
        /// </summary>
        private const float DegreesAUnit = 0.4f;

        /// <summary>
        /// The margins keep the pad off the widgets around it. On the right, the panel of numbers
        /// takes 480 + 40 = 520 units and the pad leaves 540. It has to stop the pointer to receive
        /// the drag.
        /// </summary>
        public TurnPad() => (Anchor, Margins, StopsPointer, KeepsSides) = (Anchor.Fill, new(500, 130, 540, 330), true, true);

        /// <summary>
        /// Converts both positions before subtracting, so the distance is in the pad's own units
        /// whatever the scale of the screen. The former position comes first, which makes a drag to
        /// the right negative: 10 units give -4 degrees. Without a current parade nothing happens.
        /// </summary>
        public void OnDrag(Engine.Input.PointerEvent pointer) =>
            Garage.Windows.Parade.Current?.Turn(
                (Placement.ToLocal(pointer.Position - pointer.Delta) - Placement.ToLocal(pointer.Position)).X * DegreesAUnit);
    }

    /// <summary>A medal, or its empty place.</summary>
    private sealed class BestMedal : Widget
    {
        /// <summary>
        /// The words beside the medal start at 184, which leaves a gap of 14 after its width of
        /// 170. Change both together.
        /// </summary>
        private readonly MedalItem _medal = new() { Anchor = Anchor.Left, Size = new(170, 190) };
        private readonly Label _title = new(Look.Strong) { Height = 40, Wraps = false };
        private readonly Label _note = new(Look.Small) { Height = 30, Wraps = false };

        public BestMedal()
        {
            Grow = 1;
            Children =
            [
                _medal,
                new VerticalLayout { Anchor = Anchor.Fill, Margins = new(184, 0, 0, 0), Align = Anchor.Left, Children = [_title, _note] },
            ];
        }

        public void Show(MedalData? medal, string note)
        {
            // Without a medal the item gets a null picture and the title is hidden, so the note
            // alone explains the empty place.
            _medal.Setup(medal?.Sprite);
            (_title.Text, _title.Active, _note.Text) = (medal?.Title ?? "", medal != null, note);
        }
    }

    /// <summary>An action on a legion's member, with its result.</summary>
    private sealed class RoleButton : WaitButton
    {
        private readonly Label _verb;
        private readonly Label _note;

        /// <summary>
        /// The button starts hidden and takes up its place only when other code makes it active.
        /// </summary>
        public RoleButton(string verb, string icon, Color color, ButtonStyle? style = null) : base("", style ?? Look.Plain)
        {
            (Size, Active) = (new(100, 80), false);
            // Buttons in the default or main style share the free width of their row. One in
            // another style grows only if its creator says so, as the button for sending a member
            // away does.
            if (style == null || style == Look.Main)
                Grow = 1;
            Children =
            [
                new HorizontalLayout
                {
                    Anchor = Anchor.Fill, Margins = new(20, 4), Spacing = 16, Align = Anchor.Centre, Stretch = false, Children =
                    [
                        new Image(Icons.Get(icon)) { Size = new(44), Color = color, StopsPointer = false },
                        new VerticalLayout
                        {
                            Align = Anchor.Left, Stretch = false,
                            Children =
                            [
                                _verb = new Label(verb, Look.Strong with { Weight = 700, Color = Style.Text }) { Wraps = false },
                                _note = new Label(Look.Small with { Color = Style.Text.Fade(0.7f) }) { Wraps = false, Active = false },
                            ],
                        },
                    ],
                },
            ];
            // Has to come after Children is assigned, since the label is created there. Only the
            // verb changes colour; the note keeps the faded colour of the style.
            if (style == Look.Quiet)
                _verb.Color = new(0xF0969A);
        }

        /// <summary>
        /// An empty text hides the line and leaves the verb alone in the button. The value must not
        /// be null, as its length is read.
        /// </summary>
        public string Note
        {
            set => (_note.Text, _note.Active) = (value, value.Length > 0);
        }
    }
}
