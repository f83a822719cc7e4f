/*
 * Shows a countdown above the battle with one of two contents: title, icon and tip of a mode or
 * tournament, or the names and badges of two clans. Setup chooses the content and fills it, while
 * StartsIn changes only the countdown text. Both write to widgets that Build creates, so Build has
 * to run first. The panel starts inactive, and neither Setup nor Show activates it.
 */
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;
using Duskroll.Players;
using Duskroll.Social.Legions;
using Duskroll.Ui.Widgets;

namespace Duskroll.Battle.View.Hud;

/// <summary>Countdown before a match, with its mode or the two clans.</summary>
public sealed class WaitingPanel : Widget
{
    private Label _startsIn = null!;
    private Widget _tournamentWaitingPanel = null!;
    private Widget _clanWarSyncBattleWaitingPanel = null!;
    private Image _tournamentIcon = null!;
    private Label _tournamentTitle = null!;
    private Label _tournamentTip = null!;
    /// <summary>
    /// The badges exist before Build, unlike the labels, and Build only places them in the two
    /// sides.
    /// </summary>
    private readonly BadgeItemUI _clanBadge = new(112) { Anchor = Anchor.Top };
    private readonly BadgeItemUI _opponentBadge = new(112) { Anchor = Anchor.Top };
    private Label _clanName = null!;
    private Label _opponentName = null!;

    public int StartsIn
    {
        set => _startsIn.Text = Texts.StartsIn.GetLocalized($"{value}");
    }

    public void Setup(ModeData mode)
    {
        // A tournament takes precedence: a mode that has one is shown with its title and tip even
        // if ClanWarSyncBattle is set.
        var isWar = mode is { Tournament: null, ClanWarSyncBattle: true };
        (_tournamentWaitingPanel.Active, _clanWarSyncBattleWaitingPanel.Active) = (!isWar, isWar);
        if (isWar)
        {
            // Without clan war data the clan content is still the visible one, and its names and
            // badges stay as they were.
            if (App.ClanWar is { } war)
            {
                (_clanName.Text, _opponentName.Text) = (war.clanName ?? "", war.opponentName ?? "");
                _clanBadge.UpdateBadge(war.clanBadgeBg, war.clanBadgePattern);
                _opponentBadge.UpdateBadge(war.opponentBadgeBg, war.opponentBadgePattern);
            }
            return;
        }
        // Falls back step by step: a tournament without a thumbnail gets the icon of the player's
        // rank, as a plain mode does. Without a profile the icon is null, and Show hides it.
        Show(mode.Tournament?.Title ?? mode.Title, mode.Tournament?.Thumbnail ?? App.UserProfile?.Rank.Sprite);
        _tournamentTip.Text = mode.Tournament == null ? mode.Goal : Texts.TournamentTip;
    }

    /// <summary>Shows the name and icon of the mode.</summary>
    public void Show(string title, Picture? icon)
    {
        (_tournamentTitle.Text, _tournamentIcon.Picture) = (title, icon);
        // The title and tip have a fixed left margin, so they don't move when the icon is hidden.
        _tournamentIcon.Active = icon != null;
    }

    /// <summary>
    /// The top margin of 128 and the height of 84 end at 212, just inside the 216 of a side. Markup
    /// is off, so a clan name appears literally.
    /// </summary>
    private static Label MakeName(Color color) => new(Look.Title with { Size = 32, Color = color, Align = TextAlign.Centre })
    {
        Anchor = Anchor.TopEdge, Margins = new(0, 128, 0, 0), Height = 84, HasMarkup = false,
    };

    /// <summary>
    /// The clan content is 820 - 2 * 24 = 772 wide, so two sides of 350 leave 72 for the colon
    /// between them. Its height is 330 - 30 - 84 = 216, the same as a side's.
    /// </summary>
    private static Widget MakeSide(Anchor edge, params Widget[] content) =>
        new() { Anchor = edge, Size = new(350, 216), Children = content };

    protected override void Build()
    {
        (Anchor, Active, KeepsSides) = (Anchor.Fill, false, false);
        Children =
        [
            new Panel(Look.BattlePlate with { TopLine = 4, TopLineColor = Look.Amber })
            {
                Anchor = Anchor.Top, Position = new(0, -120), Size = new(820, 330), StopsPointer = false, Children =
                [
                    _startsIn = new Label(Look.Heading with { Color = Look.Amber, Align = TextAlign.Centre })
                    {
                        // Takes up the lowest 24 + 50 = 74 units of the plate. The bottom margins
                        // of the two contents, 90 and 84, keep them clear of it, so change these
                        // values together.
                        Anchor = Anchor.BottomEdge, Margins = new(0, 0, 0, 24), Height = 50,
                    },
                    _tournamentWaitingPanel = new Widget
                    {
                        Anchor = Anchor.Fill, Margins = new(36, 30, 36, 90), Children =
                        [
                            _tournamentIcon = new Image { Anchor = Anchor.Left, Size = new(180), StopsPointer = false, Active = false },
                            _tournamentTitle = new Label(Look.Title)
                            {
                                Anchor = Anchor.TopEdge, Margins = new(216, 40, 0, 0), Height = 46, Wraps = false,
                            },
                            _tournamentTip = new Label(Look.Body) { Anchor = Anchor.TopEdge, Margins = new(216, 98, 0, 0), Height = 80 },
                        ],
                    },
                    _clanWarSyncBattleWaitingPanel = new Widget
                    {
                        Anchor = Anchor.Fill, Margins = new(24, 30, 24, 84), Active = false, Children =
                        [
                            MakeSide(Anchor.TopLeft, _clanBadge, _clanName = MakeName(Look.Ally)),
                            new Label(":", Look.Title with { Size = 60 }) { Anchor = Anchor.Centre, Wraps = false },
                            MakeSide(Anchor.TopRight, _opponentBadge, _opponentName = MakeName(Look.Enemy)),
                        ],
                    },
                ],
            },
        ];
    }
}
