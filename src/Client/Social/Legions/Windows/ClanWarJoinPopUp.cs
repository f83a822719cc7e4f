/*
 * Lets the player enter the legion in the next war or withdraw it, and shows the time left and the
 * crates to win. Show fills the crates, first without the ranking bonus and again when it is
 * known, while Refresh keeps the legion, the deadline and the current decision up to date. A press
 * of the button either sends the opposite decision or, if the player's level in the legion is too
 * low, starts a flashing message. That message is driven by _flash, which OnFrame advances. The
 * window closes itself when the countdown ends.
 */
using Duskroll.Crates;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;
using Duskroll.Players;
using Duskroll.Social.Chat;
using Duskroll.Tracking;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Social.Legions.Windows;

/// <summary>Registration for the next war, with its best reward.</summary>
public sealed class ClanWarJoinPopUp : ProfileWindow
{
    private const float FadeIn = 0.2f;
    private const float Hold = 0.5f;
    private const float FadeOut = 0.5f;

    private readonly BadgeItemUI _clanBadge = new(110) { Anchor = Anchor.TopLeft, Position = new(44, -40) };
    private readonly Label _clanNameLabel = new(Look.Title with { Size = 28, Spacing = 1, Shadow = new(0, 2) })
    {
        Anchor = Anchor.TopLeft, Position = new(172, -40), Size = new(800, 38), HasMarkup = false, Wraps = false,
    };
    private readonly Countdown _remainingTimeLabel = new(Look.Title with { Size = 62, Weight = 900, Spacing = 0, Shadow = new(0, 4) })
    {
        Anchor = Anchor.TopLeft, Position = new(170, -76), Size = new(900, 80), Words = Texts.WarIn, Wraps = false,
    };
    /// <summary>
    /// Ends 62 + 330 = 392 from the right edge, and the small crate starts at 400. Moving or
    /// widening one means moving the other.
    /// </summary>
    private readonly ClanWarChestDetails _bigChest = new(isBig: true)
    {
        Anchor = Anchor.BottomRight, Position = new(-62, 168), Size = new(330, 380),
    };
    private readonly ClanWarChestDetails _smallChest = new()
    {
        Anchor = Anchor.BottomRight, Position = new(-400, 168), Size = new(250, 330),
    };
    private readonly Label _leavePenaltyLabel = new(Look.Strong) { Wraps = false };
    private readonly Label _note = new(Look.Note with { Size = 22 }) { Wraps = false };
    private readonly Image _sign = new() { Size = new(56), StopsPointer = false };
    private readonly PriceButton _joinButton = new("", Look.Main)
    {
        Anchor = Anchor.BottomRight, Position = new(-40, 36), Size = new(626, 100), TakesEnter = true,
    };
    /// <summary>
    /// Time since the flashing message began. Anything above the sum of the three phases, 1.2,
    /// means that none is showing; infinity makes OnFrame idle from the start.
    /// </summary>
    private float _flash = float.PositiveInfinity;

    public static void Open()
    {
        if (App.ScreenManager is { } menus)
            menus.AppendWindow(menus.Take<ClanWarJoinPopUp>());
    }

    public override void Show()
    {
        base.Show();
        // The next frame ends a message that was still flashing when the window was closed.
        _flash = FadeIn + Hold + FadeOut;
        // Takes the last reward in the list as the best, so the order of the list matters. With an
        // empty list the crates stay as they are.
        if (App.ClanWarData.ChestRewards is not [.., var best])
            return;
        ShowCrates(best, 0);
        // The rank may arrive later, so the crates are already shown with a bonus of 0. The second
        // call adds the bonus to the texts and keeps the models.
        LegionRank.Ask(App.UserProfile?.ClanId ?? default, (_, multiple) => ShowCrates(best, multiple));
    }

    protected override void Build()
    {
        CoversGround = true;
        Components.Add(new Backdrop());
        _joinButton.Run = PressedJoin;
        _remainingTimeLabel.Ended = CloseItself;
        Children =
        [
            new Photo
            {
                Size = new(1458, 838), StopsPointer = true, Children =
                [
                    _clanBadge, _clanNameLabel, _remainingTimeLabel,
                    new Label(Texts.BestItBrings, Look.Strong with { Size = 22, Color = Look.AmberLight, Shadow = new(0, 2) })
                    {
                        Anchor = Anchor.TopRight, Position = new(-200, -204), Wraps = false,
                    },
                    _smallChest, _bigChest,
                    new Panel(Look.Plate)
                    {
                        Anchor = Anchor.BottomLeft, Position = new(44, 36), Size = new(716, 100),
                        Components = { new HorizontalLayout { Padding = new(22, 0), Spacing = 18, Align = Anchor.Left, Stretch = false } },
                        Children = [_sign, new VerticalLayout { Grow = 1, Spacing = 0, Children = [_leavePenaltyLabel, _note] }],
                    },
                    _joinButton,
                    new CloseButton { Clicked = Back },
                ],
            },
        ];
    }

    protected override void Refresh(LocalProfile profile)
    {
        // Until the legion is loaded, the window keeps what it showed before.
        if (profile.PlayerClan?.Clan is not { } clan)
            return;
        _clanBadge.UpdateBadge(clan.background, clan.pattern);
        (_clanNameLabel.Text, _remainingTimeLabel.Until) = (clan.name ?? "", App.ClanWarDate?.nextClanWarStartingDate);
        // The sign, its colour, the text and the button all follow from this one value. The button
        // names the opposite of the current state, since pressing it switches over.
        var isIn = App.ClanWarParticipation;
        _sign.Picture = Icons.Get(isIn ? "tick" : "warning");
        _sign.Color = isIn ? Look.Good : Look.Amber;
        _leavePenaltyLabel.Text = isIn ? Texts.WeFight : Texts.StayingOut.GetLocalized($"{App.ClanWarData.LeavePenalty}");
        // If a message is flashing, OnFrame puts its text back in the next frame.
        _note.Text = Texts.WhoDecides;
        (_joinButton.Verb, _joinButton.Style) = (isIn ? Texts.StayOut : Texts.WeTakePart, isIn ? Look.Plain : Look.Main);
    }

    /// <summary>Flashes a message in place of the note when the player may not decide.</summary>
    protected override void OnFrame()
    {
        // The comparison is strict, so the frame that passes the end still runs once and restores
        // the note's text, colour and opacity. After that, nothing is written.
        if (_flash > FadeIn + Hold + FadeOut)
            return;
        _flash += Clock.UnscaledDelta;
        var isOver = _flash > FadeIn + Hold + FadeOut;
        _note.Text = isOver ? Texts.WhoDecides : Texts.RankDecides;
        _note.Color = isOver ? Look.Muted : Look.AmberLight;
        // Rises during the first 0.2, stays at 1 until 0.7 and falls to 0 at 1.2. At 0.1 it is
        // 0.5, and at 0.95 it is 1 - 0.25 / 0.5 = 0.5 again. The clamp keeps it at 1 during the
        // hold, when the fraction is negative.
        _note.Alpha = isOver ? 1 : _flash < FadeIn ? _flash / FadeIn : 1 - Maths.Clamp01((_flash - FadeIn - Hold) / FadeOut);
    }

    private Task? PressedJoin()
    {
        if (App.UserProfile is not { PlayerClan: { Clan: { } clan } dealings } profile)
            return null;
        // Below the required level no request is sent; the player only sees the message.
        if (dealings.GetPlayerLevel(profile.PublicId) < ClanData.LevelToDecideOnWar)
        {
            // Starts the message only when none is showing, so repeated presses don't restart it
            // and make it flicker.
            _flash = _flash > FadeIn + Hold + FadeOut ? 0 : _flash;
            return null;
        }
        return App.SetClanWarParticipation(clan.publicId, !App.ClanWarParticipation).Then(answer =>
        {
            // Takes the state from the answer, not from the request, and passes the same value on
            // to the chat and the analytics.
            App.ClanWarParticipation = answer!.participating;
            // Another member may have decided meanwhile.
            App.UpdatePlayerClan();
            Host.Scenes.Find<MessagesController>()?.SendClanWarStateUpdateMessage(answer.participating);
            Analytics.SetClanWarParticipation(answer.participating);
        });
    }

    /// <summary>Closes the window when the war begins, and leaves windows above it open.</summary>
    private void CloseItself()
    {
        // Back is only used when this is the last window of the top screen. Without a top screen
        // the comparison is false, and the window is dismissed.
        if (App.ScreenManager is { } menus && menus.Top?.Windows.LastOrDefault() == this)
            Back();
        else
            Dismiss();
    }

    /// <summary>
    /// Both crates belong to the same reward, so they share its level and the bonus.
    /// </summary>
    private void ShowCrates(ClanWarData.ChestReward best, float multiple)
    {
        _bigChest.Setup(App.Chests.Get(best.bigChestId), best.level, multiple);
        _smallChest.Setup(App.Chests.Get(best.smallChestId), best.level, multiple);
    }

    /// <summary>The picture of a waiting column of tanks.</summary>
    private sealed class Photo : Widget
    {
        private static readonly Picture _photo = new("events/legion-column") { PointsAhead = true };
        private static readonly PanelStyle _shade = new(Look.Night.Fade(0.15f), Look.Night.Fade(0.92f)) { Cut = Look.CutLarge };
        /// <summary>
        /// Needs a transparent fill, because it is painted last and would otherwise cover the
        /// picture.
        /// </summary>
        private static readonly PanelStyle _frame = Look.Window with { Top = Color.Clear, Bottom = Color.Clear, Shadow = 0 };

        protected override void Paint(Painter painter)
        {
            // The order matters: the shade lies over the picture and darkens towards the bottom,
            // behind the plate and the button, and the frame comes on top.
            painter.PictureInCut(Rect, Look.CutLarge, _photo, Color.White);
            painter.Panel(Rect, _shade);
            painter.Panel(Rect, _frame);
        }
    }
}
