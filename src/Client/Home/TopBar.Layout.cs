/*
 * Lays out the top bar. Build creates the widgets once and keeps those that change in fields;
 * Refresh then fills them from the profile, and OnFrame sets the clock and switches between the
 * title and the notch. Labels and meters only display, while transparent buttons laid over them
 * take the clicks. Positions count from each widget's anchor, and a negative second number leads
 * down, so texts, meters and buttons of one column have to be moved together.
 */
using Duskroll.Career.Windows;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;
using Duskroll.Events.Windows;
using Duskroll.Players.Windows;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Home;

public sealed partial class TopBar
{
    /// <summary>Height of the snow above the bar's lower edge.</summary>
    private const float SnowHeight = 78;

    private static readonly PanelStyle _vipChip = new(new(0x2E2A1B)) { Cut = 6, Border = 2, BorderColor = Look.Gold.Fade(0.8f) };
    private static readonly TextStyle _points = Look.Strong with { Size = 18 };

    /// <summary>
    /// Draws nothing itself: a button in this style is just a click area over widgets that are
    /// drawn separately.
    /// </summary>
    private static readonly ButtonStyle _unseen = new(new(Color.Clear), Look.Ink);

    private Image _flag = null!;
    private Image _badge = null!;
    private Label _userName = null!;
    /// <summary>
    /// The whole chip is kept because Refresh dims it together with its level when the player has
    /// no VIP.
    /// </summary>
    private Widget _vip = null!;
    private Label _vipLevel = null!;
    private BadgeItemUI _clanBadge = null!;
    private Label _clanName = null!;
    private Label _playerLevel = null!;
    private Label _levelProgress = null!;
    private Meter _levelMeter = null!;
    private Label _score = null!;
    /// <summary>
    /// Shows the way to the next rank, and is full when there is none.
    /// </summary>
    private Meter _scoreMeter = null!;
    /// <summary>
    /// The title in the middle. OnFrame hides it while the notch has a part to show, since both
    /// take the same place.
    /// </summary>
    private Label _place = null!;
    private Label _currentTime = null!;
    /// <summary>
    /// On while there are level rewards to collect. It sits on the button that opens them.
    /// </summary>
    private AlertBadge _gifts = null!;
    /// <summary>
    /// On while a coupon is active that the player hasn't seen; PressedVip turns it off after
    /// storing the coupons as seen.
    /// </summary>
    private AlertBadge _coupon = null!;

    /// <summary>
    /// Assigns the fields while the tree is being made. Refresh and OnFrame write to them without a
    /// null check, so they rely on this having run.
    /// </summary>
    protected override void Build() => Children =
    [
        new TopStrip
        {
            // The left side forms columns: the two icon buttons at 28 and 98, name and clan from
            // 168 to 392 (168 + 224), level and rank from 398 to 610 (398 + 212).
            Children =
            [
                new SnowCap(hangs: true) { Anchor = Anchor.TopLeft, Position = new(0, -SnowHeight), Width = 620 },
                new SnowCap(hangs: true) { Anchor = Anchor.TopRight, Position = new(0, -SnowHeight), Width = 620 },
                new Button(Look.Icon)
                {
                    Anchor = Anchor.TopLeft, Position = new(28, -14), Size = new(Look.Touch),
                    Clicked = static () => App.ScreenManager?.OpenOptions(),
                    Children = [new Image(Icons.Get("menu")) { Anchor = Anchor.Fill, StopsPointer = false }],
                },
                new Button(Look.Icon)
                {
                    Anchor = Anchor.TopLeft, Position = new(98, -14), Size = new(Look.Touch), Clicked = RankListWindow.Open, Children =
                    [
                        _badge = new Image { Anchor = Anchor.Fill, Margins = new(2), StopsPointer = false },
                        _flag = new Image { Anchor = Anchor.BottomRight, Position = new(8, -6), Size = new(30, 20), StopsPointer = false },
                    ],
                },
                _userName = new Label(Look.Strong with { Weight = 700 })
                {
                    // Markup is off because this is a player's nickname: tags in it appear as
                    // plain characters. The width ends the text at 392, just before the level's
                    // column.
                    Anchor = Anchor.TopLeft, Position = new(168, -13), Size = new(224, 34), HasMarkup = false, Wraps = false,
                },
                new Button(_unseen)
                {
                    Anchor = Anchor.TopLeft, Position = new(162, -4), Size = new(232, 44),
                    Clicked = static () => LocalUserProfileWindow.Open(),
                },
                new HorizontalLayout
                {
                    Anchor = Anchor.TopLeft, Position = new(168, -47), Size = new(224, 26), Spacing = 12, Align = Anchor.Left,
                    Stretch = false, Children =
                    [
                        _clanBadge = new BadgeItemUI(26),
                        _clanName = new Label(Look.Strong with { Size = 18, Color = Look.Gold })
                        {
                            // The fixed width leaves room for the chip: badge 26, name 106 and two
                            // gaps of 12 make 156 of the row's 224, so 68 remain. A clan's name is
                            // shown without markup too.
                            Width = 106, HasMarkup = false, Wraps = false,
                            Children = [new Button(_unseen)
                            {
                                // The left margin of -38 extends the click area over the badge,
                                // which is 26 wide and 12 away. As a child of the name, the button
                                // disappears with it when the player has no clan.
                                Anchor = Anchor.Fill, Margins = new(-38, -4, 0, -18),
                                Clicked = static () => LocalUserProfileWindow.Open(LocalUserProfileWindow.LocalUserProfileWindows.Legion),
                            }],
                        },
                        _vip = new Panel(_vipChip)
                        {
                            Components = { new HorizontalLayout { Padding = new(9, 1), Align = Anchor.Centre } },
                            StopsPointer = false, Children =
                            [
                                _vipLevel = new Label(Look.Strong with { Size = 17, Weight = 700, Color = Look.Gold }) { Wraps = false },
                                new Button(_unseen)
                                {
                                    Anchor = Anchor.Centre, Size = new(76, Look.Touch), IgnoresLayout = true, Clicked = PressedVip,
                                    // Small enough for the gap between the chip's level and the rank.
                                    Children = [_coupon = new AlertBadge { Position = new(-6, -18), Scale = 0.75f }],
                                },
                            ],
                        },
                    ],
                },
                _playerLevel = new Label(Look.Small with { Size = 17 })
                {
                    // Ends at 488 (398 + 90), and the progress on the same line starts at 492, so
                    // a wider text here needs a narrower one there.
                    Anchor = Anchor.TopLeft, Position = new(398, -10), Size = new(90, 22), Wraps = false,
                },
                _levelProgress = MakePoints(-10, 118),
                _levelMeter = new Meter { Anchor = Anchor.TopLeft, Position = new(398, -34), Size = new(212, 7) },
                new Label(Texts.Rank, Look.Small with { Size = 17 })
                {
                    // Ends at 461, one short of the score, which starts at 462. A score with its
                    // goal gets more width than the level's progress.
                    Anchor = Anchor.TopLeft, Position = new(398, -46), Size = new(63, 22), Wraps = false,
                },
                _score = MakePoints(-46, 148),
                _scoreMeter = new Meter { Anchor = Anchor.TopLeft, Position = new(398, -70), Size = new(212, 7), Color = Look.Muted },
                new Button(_unseen)
                {
                    Anchor = Anchor.TopLeft, Position = new(398, -8), Size = new(216, 68), Clicked = LevelRewardPack.Open,
                    Children = [_gifts = new AlertBadge { Position = new(12, -34) }],
                },
                _place = new Label(Texts.Garage, Look.Title with { Spacing = 6 })
                {
                    // As wide as the notch's widget below, which takes its place when a part is
                    // active.
                    Anchor = Anchor.Top, Position = new(0, -33), Size = new(560, 48), Align = Anchor.Centre, Wraps = false,
                },
                _notch.On(new Widget { Anchor = Anchor.Top, Size = new(560, 100) }),
                new HorizontalLayout
                {
                    Anchor = Anchor.TopRight, Position = new(-28, -18), Spacing = 14, Children = [Purse.Fuel, Purse.Silver, Purse.Gold],
                },
                _currentTime = new Label(Look.Small)
                {
                    Anchor = Anchor.TopRight, Position = new(-28, -98), Size = new(200, 26), Align = Anchor.Right, Wraps = false,
                },
            ],
        },
    ];

    /// <summary>
    /// The labels end at 610, the right edge of the meters, and grow to the left: a width of 118
    /// starts at 492, one of 148 at 462.
    /// </summary>
    private static Label MakePoints(float top, float width) => new(_points)
    {
        Anchor = Anchor.TopLeft, Position = new(610 - width, top), Size = new(width, 22), Align = Anchor.Right, Wraps = false,
    };
}
