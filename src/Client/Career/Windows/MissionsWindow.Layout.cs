/*
 * Builds the missions window and arranges its rows. Refresh passes the data to ShowClan, ShowTabs
 * and ShowMissions in this order, since each may change what the following steps read.
 * ShowMissions only notes in _shared and _toSlide that rows must be resized or moved; after each
 * frame ShareHeight and Slide do so when needed, and PlaceNext then fits the note below the rows.
 */
using Duskroll.Crates.Shops;
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Social.Legions;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Career.Windows;

public sealed partial class MissionsWindow
{
    private const float RowGap = 12;
    private const float SlideTime = 0.3f;
    private const float MostRowHeight = 260;
    /// <summary>
    /// The mission rows, the contributors and the note all start from this top margin, so they line
    /// up below the tabs.
    /// </summary>
    private const float BelowTabs = 94;

    private readonly DailyMissionReward _dailyMissionRewardAnim = new();
    private readonly Countdown _today = new(Look.Small with { Size = 21 })
    {
        Anchor = Anchor.Right, Align = Anchor.Right, Size = new(200, 30), Wraps = false,
    };
    private readonly Countdown _season = new(Look.Small with { Size = 21 })
    {
        Anchor = Anchor.Right, Align = Anchor.Right, Size = new(200, 30), Wraps = false,
    };
    private readonly Amount _coins = new(size: 22) { Anchor = Anchor.Right, Position = new(-110, 0) };
    private readonly NextMissions _next = new();
    private readonly OwnTankCard _tank = new() { Anchor = Anchor.LeftEdge, Margins = new(40, 146, 0, 40) };
    private ClanMissionListItem _clanMission = null!;
    private TabBar _tabs = null!;
    private RowList<MissionListItem> _missions = null!;
    private ScrollView _contributions = null!;
    private RowList<ClanMissionContributionItem> _members = null!;
    /// <summary>
    /// Missions of the last ShowMissions, in order; the next call compares with them to find what
    /// has gone.
    /// </summary>
    private List<MissionData> _shown = [];
    private int _firstToSlide;
    /// <summary>
    /// Part of the slide that is left, from 1 down to 0; at 0 the rows are at rest.
    /// </summary>
    private float _toSlide;

    /// <summary>Height that the rows share; 0 makes them share it anew.</summary>
    private float _shared;

    protected override void Build()
    {
        // The order is fixed: 0 is today and 1 the season, and the window's other methods choose
        // tabs by these numbers.
        _tabs = TabBar.OfWords(MakeTab(Texts.Today, _today), MakeTab(Texts.SeasonCoins, _season));
        _tabs.Tabs[1].Object.AddChild(_coins.Object);
        // Above the countdown at the same edge.
        _tabs.Tabs[1].Badge.Position = new(-12, 0);
        (_tabs.Anchor, _tabs.Spacing, _tabs.Changed) = (Anchor.TopEdge, 20, _ => ShowMissionsAgain());
        Children =
        [
            new Image(new("dusk/calm") { PointsAhead = true })
            {
                Anchor = Anchor.Fill, Margins = new(-60), KeepsShape = false, Color = new(0.62f, 0.62f, 0.66f),
            },
            new ScreenFrame(this, Texts.Missions, Purse.Fuel, Purse.Silver, Purse.Gold) { HasGround = false },
            _tank,
            _clanMission = new ClanMissionListItem
            {
                Anchor = Anchor.LeftEdge, Margins = new(40, 146, 0, 40), Collect = CollectClan,
                OnPressClanMissionInfo = OnPressClanMissionInfo,
            },
            new Widget
            {
                Anchor = Anchor.Fill, Margins = new(800, 134, 40, 46), Children =
                [
                    _tabs,
                    _missions = new(
                        () => new MissionListItem { Collect = Collect, JumpAction = JumpAction },
                        new VerticalLayout { Spacing = RowGap }),
                    _contributions = new ScrollView
                    {
                        Anchor = Anchor.Fill, Margins = new(0, BelowTabs, 0, 0), Active = false,
                        Content = _members = new(static () => new ClanMissionContributionItem(), new VerticalLayout { Spacing = 8 }),
                    },
                    _next,
                ],
            },
            _dailyMissionRewardAnim,
        ];
        (_missions.Anchor, _missions.Margins) = (Anchor.Fill, new(0, BelowTabs, 0, 0));
    }

    private static Tab MakeTab(string text, Countdown time)
    {
        var tab = new Tab(text) { Width = 1, Grow = 1 };
        tab.Object.AddChild(time.Object);
        return tab;
    }

    /// <summary>Shows the legion's mission; without a legion, the player's tank.</summary>
    private void ShowClan(LocalProfile profile, ClanMissionHelper.UIData? mission)
    {
        // Legions are only mentioned from the level on that may join one.
        _tank.LeadsToLegions = !profile.HasClan && profile.PlayerLevel.Level >= App.Clan.MinLevelToJoinClan;
        (_clanMission.Active, _tank.Active) = (mission != null, mission == null);
        // Without a legion mission there are no contributors to show, and the lines below already
        // rely on this.
        if (mission == null)
            _showsContributions = false;
        else
            _clanMission.Setup(mission);
        _contributions.Active = _showsContributions;
        // The contributors replace the daily missions.
        _tabs.Tabs[0].Text = _showsContributions ? Texts.WhoDidIt : Texts.Today;
        _today.Active = !_showsContributions;
        if (!_showsContributions || profile.PlayerClan?.Clan is not { } clan)
            return;
        // Counted up before use, so contributors start at place 1; mission rows start at 0.
        var place = 0;
        _members.Show(
            ClanContributions.Of(profile), (row, member) => row.Setup(++place, member, ClanContributions.CanContribute(member, clan)));
    }

    private void ShowTabs(MissionsSet? set, DateTime? seasonEnd, bool hasSeason, int ready)
    {
        (_today.Until, _season.Until) = (set?.EndingDate, seasonEnd);
        _tabs.Tabs[1].Active = hasSeason;
        _tabs.Tabs[1].Badge.Count = ready;
        (_coins.Icon, _coins.Value) = (IntegralShopManager.Coin?.Thumbnail, IntegralShopManager.Instance?.CurrentAmount ?? 0);
        // The season tab is hidden then, so it mustn't stay open. Refresh picks the missions by
        // the open tab after this.
        if (!hasSeason)
            _tabs.Open = 0;
    }

    /// <summary>Removes completed missions; those below slide up.</summary>
    private void ShowMissions(List<MissionData.Item> missions)
    {
        var former = _shown;
        _shown = missions.ConvertAll(static item => item.Data);
        // Index of the first mission that has gone, or -1. The rows from there on have to move.
        var gone = former.FindIndex(mission => !_shown.Contains(mission));
        // True when a mission was added or the order changed. From A, B, C to A, C it is false,
        // and C slides up from index 1; from A, B, C to C, A it is true, and the rows are shared
        // out anew without sliding.
        var isNew = !_shown.SequenceEqual(former.Where(_shown.Contains));
        if (!isNew && gone >= 0)
            (_firstToSlide, _toSlide) = (gone, 1);
        var place = 0;
        _missions.Show(missions, (row, item) => row.Setup(item, place++));
        if (isNew)
            _shared = 0;
    }

    /// <summary>The rows share the height; a few of them don't get huge. While the player collects, they keep theirs, so that the next
    /// button comes to lie under the cursor.</summary>
    private void ShareHeight()
    {
        // Remembered so that OnAfterFrame shares again only when the list's height changes or
        // _shared is reset to 0.
        _shared = _missions.Height;
        // Rows have one gap fewer than their count, so a gap is added before dividing: a height of
        // 600 with 4 rows gives 612 / 4 - 12 = 141. Two rows would get 294 and are held at 260.
        // Max prevents a division by zero in an empty list.
        var share = ((_shared + RowGap) / Math.Max(1, _missions.Count)) - RowGap;
        foreach (var row in _missions.Rows)
            row.Height = Math.Clamp(share, ProgressBarListItem.LeastHeight, MostRowHeight);
    }

    /// <summary>Gives the room below the last row, also while it slides, to the note on new missions. The note is hidden where it would be
    /// lower than a row.</summary>
    private void PlaceNext()
    {
        // While rows slide, a shrinking extra row is counted, so the note moves up with them: 3
        // rows of 141 take 612 at the start and 459 at the end.
        var taken = _missions.Count == 0 ? 0 : (_missions[0].Height + RowGap) * (_missions.Count + (_toSlide * _toSlide));
        _next.Active = _hasNext && _missions.Height - taken >= ProgressBarListItem.LeastHeight;
        // This runs after each frame, so the margins are only set when they differ.
        if (_next.Margins.Top != BelowTabs + taken)
            _next.Margins = new(0, BelowTabs + taken, 0, 0);
    }

    private void Slide()
    {
        // Unscaled time lets the slide take 0.3 seconds whatever the game's speed.
        _toSlide = MathF.Max(0, _toSlide - (Clock.UnscaledDelta / SlideTime));
        // The offset below is subtracted from the resting place, so the rows are laid out first;
        // otherwise the offsets would add up from frame to frame.
        _missions.LayOut();
        // The rows start one row and gap lower, where they were before. Squaring slows them
        // towards the end: at half time a quarter of the way is left.
        foreach (var row in _missions.Rows.Skip(_firstToSlide))
            row.Position -= new Vector2(0, (row.Height + RowGap) * _toSlide * _toSlide);
    }
}
