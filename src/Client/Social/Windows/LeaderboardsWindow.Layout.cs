/*
 * Builds the widgets of the ranking window and fills its info panels from the profile. Build
 * creates the tabs, banners, list and panels, and the Make methods store the parts that Refresh
 * writes to later, so Build has to run first. Refresh runs on a tab change and after a list is
 * shown; it picks the panel of the open tab, but fills the hidden ones too. The list and its
 * placeholder share one area, where ShowList and ShowLoading swap them.
 */
using Duskroll.Career;
using Duskroll.Engine.Interface;
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Social.Legions;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Social.Windows;

public sealed partial class LeaderboardsWindow
{
    /// <summary>
    /// Shared by the list and its placeholder, which also have the same top margin, so rows don't
    /// jump when one replaces the other.
    /// </summary>
    private const float Gap = 7;

    /// <summary>Length and centre of the banners, by place, and the extra length where there is nothing below them.</summary>
    private static readonly float[] _lengths = [576, 506, 476];
    /// <summary>
    /// Place 1 hangs in the middle, 2 on its left, 3 on its right. With widths of 290 and 236 the
    /// first spans 325 to 615, the second ends at 294 and the third starts at 646, which leaves 31
    /// on both sides.
    /// </summary>
    private static readonly float[] _middles = [470, 176, 764];
    private const float Longer = 330;

    /// <summary>Translucent, so that the sky glows behind the banners.</summary>
    private static readonly PanelStyle _evening = new(new Color(0x15131A).Fade(0.35f), Look.Night.Fade(0.88f));

    /// <summary>
    /// The index is the place minus one, as in the lengths and centres above.
    /// </summary>
    private readonly BestBanner[] _best = [new(1), new(2), new(3)];
    private readonly RecyclingList _list = new()
    {
        Anchor = Anchor.Fill, Margins = new(0, 204, 0, 152), Spacing = Gap,
    };
    /// <summary>
    /// Holds the pinned rows that ShowList adds and PlaceOwnRow turns on and off. The loading
    /// routines run on it too: Init stops all its routines before a reload, so a routine started
    /// here for another purpose would be cancelled with them.
    /// </summary>
    private readonly Widget _own = new()
    {
        Anchor = Anchor.BottomEdge, Margins = new(0, 0, 0, 52), Height = RankingRow.RowHeight,
    };
    private readonly VerticalLayout _loading = new()
    {
        Anchor = Anchor.TopEdge, Margins = new(0, 204, 0, 0), Spacing = Gap,
    };
    private TabBar _tabs = null!;
    private Panel _leagueInfo = null!;
    private Panel _tournamentInfo = null!;
    private Panel _legionInfo = null!;
    private TimeChip _timeLeft = null!;
    private TimeChip _timeLeftTournament = null!;
    private Image _league = null!;
    private Label _leagueTitle = null!;
    private Amount _rewardWin = null!;
    private Amount _techPoints = null!;
    private Label _nextLeague = null!;
    private Image _nextLeagueIcon = null!;
    private RowList<PrizeTile> _prizes = null!;
    private RowList<LeaderboardsRewardRuleItem> _ruleItems = null!;

    protected override void Build()
    {
        // The order must match LeaderboardTabs and _rankings, because the open tab's index is cast
        // to the one and used as an index into the other.
        _tabs = TabBar.OfWords(new Tab(Texts.MyLeague), new Tab(Texts.ThisWeek), new Tab(Texts.BestPlayers), new Tab(Texts.BestLegions));
        (_tabs.Anchor, _tabs.Position, _tabs.Changed) = (Anchor.TopLeft, new(0, -122), _ => Refresh());
        // Ten empty rows that fade downwards, from an opacity of 0.7 to 0.16.
        _loading.Children =
        [
            .. Enumerable.Range(0, 10)
                .Select(
                    static i => new Panel(new PanelStyle(Look.Raised.Fade(0.7f - (0.06f * i))) { Cut = Look.CutSmall })
                    {
                        Height = RankingRow.RowHeight,
                    }),
        ];
        // The pivot is at the top edge, so a change of length moves only the lower end.
        for (var i = 0; i < _best.Length; i++)
            (_best[i].Anchor, _best[i].Pivot, _best[i].Position) = (Anchor.TopLeft, new(0.5f, 1), new(_middles[i], -74));
        // The assignments inside fill the fields while the children are made. The panels start
        // inactive until Refresh shows one.
        Children =
        [
            new ScreenFrame(this, "") { Ground = _evening },
            _best[1], _best[2], _best[0],
            _tournamentInfo = MakePanel(Texts.WeeksPrizes, _timeLeftTournament = MakeTime(), MakePrizes()),
            _leagueInfo = MakePanel(Texts.YourLeague, _timeLeft = MakeTime(), MakeLeague()),
            _legionInfo = MakePanel(Texts.LegionsGain, null, MakeRules()),
            new Widget { Anchor = Anchor.Fill, Margins = new(940, 0, 40, 0), Children = [_tabs, _loading, _list, _own] },
            new Ui.Widgets.ScreenBar(this, Texts.Ranking, Purse.Fuel, Purse.Silver, Purse.Gold),
        ];
    }

    protected override void Refresh(LocalProfile profile)
    {
        (_leagueInfo.Active, _tournamentInfo.Active, _legionInfo.Active) =
            (CurrentTab == LeaderboardTabs.League, CurrentTab == LeaderboardTabs.Weekly, CurrentTab == LeaderboardTabs.BestLegions);
        // Needed here besides OnResized, because the length depends on the open tab too.
        HangBanners();
        _timeLeft.Until = _timeLeftTournament.Until = profile.NextLeagueReset;

        // In the highest league next is null; the icon is then hidden and the text says so.
        var (league, next) = (profile.League, App.Leagues.GetNext(profile.League));
        (_league.Picture, _leagueTitle.Text, _rewardWin.Value) = (league.Sprite, $"{league.Title} {league.DisplayLabel}", league.RewardWin);
        _techPoints.Text =
            Texts.TechForAll.GetLocalized($"{league.TechPointsWin}", $"{profile.ConvertToGlobalTechPoints(league.TechPointsWin):N0}");
        (_nextLeagueIcon.Picture, _nextLeagueIcon.Active) = (next?.Sprite, next != null);
        _nextLeague.Text = next == null
            ? Texts.HighestLeague
            : Texts.NextLeague.GetLocalized(next.Title, $"{profile.LeagueScore:N0}", $"{league.ScoreToRise:N0}");

        // The cast relies on a PlayerRanking in the weekly slot. Its place may not have loaded
        // yet; ShowList calls Refresh again when the open list is filled, which brings the frame
        // up to date.
        var place = ((PlayerRanking)_rankings[(int)LeaderboardTabs.Weekly]).OwnPlace;
        // False sorts before true, so prizes with a medal come first; the sort is stable and keeps
        // the order within both groups.
        _prizes.Show(
            [.. App.TournamentRewards.OrderBy(static prize => prize.Medal == null)],
            (tile, prize) => tile.Show(prize, prize.IsFor(place)));
        _ruleItems.Show(App.ClanWarRankRewards, static (item, band) => item.Setup(band));
    }

    protected override void OnResized() => HangBanners();

    /// <summary>Lengthens the banners in a tall window.</summary>
    private void HangBanners()
    {
        // In a window 100 taller than the reference, the first banner is 676 long, or 1006 on the
        // tab of the best players, which has no panel below.
        var more = Height - Canvas.Reference.Y + (CurrentTab == LeaderboardTabs.BestPlayers ? Longer : 0);
        for (var i = 0; i < _best.Length; i++)
            _best[i].Size = new(i == 0 ? 290 : 236, _lengths[i] + more);
    }

    /// <summary>
    /// The panels share one place and size, so only one may be active at a time.
    /// </summary>
    private static Panel MakePanel(string title, TimeChip? time, Widget content) => new(Look.MarkedPlate)
    {
        Anchor = Anchor.BottomLeft, Position = new(40, 40), Size = new(860, 340), Active = false, Children =
        [
            new Label(title, Look.Heading with { Size = 27 })
            {
                Anchor = Anchor.TopLeft, Position = new(28, -22), Size = new(560, 40), Wraps = false,
            },
            .. time == null ? [] : new Widget[] { time },
            content,
        ],
    };

    private static TimeChip MakeTime() => new() { Anchor = Anchor.TopRight, Position = new(-28, -20), Words = Ui.Texts.TimeLeft };

    /// <summary>
    /// Room for six tiles: three columns take 802 of the 804 available, two rows all 232.
    /// </summary>
    private RowList<PrizeTile> MakePrizes() =>
        _prizes = new(static () => new PrizeTile(), new GridLayout { CellSize = new(258, 110), Spacing = new(14, 12), Columns = 3 })
        {
            Anchor = Anchor.Fill, Margins = new(28, 88, 28, 20),
        };

    /// <summary>
    /// Three rows of 64 with their gaps take 216 of the 232 available.
    /// </summary>
    private RowList<LeaderboardsRewardRuleItem> MakeRules() =>
        _ruleItems = new(static () => new LeaderboardsRewardRuleItem(), new VerticalLayout { Spacing = 12 })
        {
            Anchor = Anchor.Fill, Margins = new(28, 88, 28, 20),
        };

    private Widget MakeLeague() => new()
    {
        Anchor = Anchor.Fill, Margins = new(28, 80, 28, 20), Children =
        [
            _league = new Image { Anchor = Anchor.Left, Position = new(0, 6), Size = new(180), StopsPointer = false },
            new VerticalLayout
            {
                Anchor = Anchor.Fill, Margins = new(210, 0, 0, 0), Spacing = 8, Align = Anchor.Left, Stretch = false, Children =
                [
                    _leagueTitle = new Label(Look.Heading with { Size = 38 }) { Wraps = false },
                    new HorizontalLayout
                    {
                        Spacing = 16, Align = Anchor.Left, Stretch = false,
                        Children =
                        [
                            new Label(Texts.AWinBrings, Look.Note) { Wraps = false },
                            _rewardWin = new Amount(Icons.Get("silver"), size: 26),
                            _techPoints = new Amount(Icons.Get("tech-points"), size: 24),
                        ],
                    },
                    new HorizontalLayout
                    {
                        Spacing = 12, Align = Anchor.Left, Stretch = false,
                        Children =
                        [
                            _nextLeagueIcon = new Image { Size = new(56), StopsPointer = false },
                            _nextLeague = new Label(Look.Strong with { Size = 23 }) { Wraps = false },
                        ],
                    },
                ],
            },
        ],
    };

    /// <summary>Prize for a range of places of the weekly ranking.</summary>
    private sealed class PrizeTile : Panel
    {
        private static readonly PanelStyle _plain = Look.Field;
        private static readonly PanelStyle _due = Look.Field with { Border = 3, BorderColor = Look.Amber };

        private readonly Image _picture = new() { Anchor = Anchor.Left, Position = new(14, 0), Size = new(72), StopsPointer = false };
        private readonly Label _places = new(Look.Value with { Size = 25 })
        {
            Anchor = Anchor.TopEdge, Margins = new(100, 18, 10, 0), Height = 36, Wraps = false,
        };
        private readonly Label _prize = new(Look.Small)
        {
            Anchor = Anchor.TopEdge, Margins = new(100, 54, 10, 0), Height = 36, Wraps = false,
        };

        public PrizeTile() : base(_plain) => Children = [_picture, _places, _prize];

        /// <summary>Frames the prize of the player's current place.</summary>
        public void Show(TournamentRewardData prize, bool isDue)
        {
            // Sets the plain style back as well, so a framed tile loses its frame once the
            // player's place has moved on.
            Style = isDue ? _due : _plain;
            _picture.Picture = prize.Medal?.Sprite ?? Icons.Get("gold");
            // Places 4 to 10 give "4–10", while a single place 4 gives "4".
            _places.Text = prize.FromPosition == prize.ToPosition ? $"{prize.FromPosition}" : $"{prize.FromPosition}–{prize.ToPosition}";
            // Without a medal the prize is an amount, shown in gold beside the gold icon.
            _prize.Text = prize.Medal?.Title ?? $"{prize.HCReward}";
            _prize.Style = prize.Medal != null ? Look.Small : Look.Value with { Color = Look.Gold };
        }
    }
}
