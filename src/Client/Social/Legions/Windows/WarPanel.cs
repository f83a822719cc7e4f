/*
 * Draws the war panel at the head of the legion page and picks the one action that its button
 * offers. Show is the entry: it switches the war parts on or off, then either fills both sides,
 * the scores, the bar and the crates and goes on to ShowNow, or hands over to ShowWithoutWar. Both
 * set the button through Offer or hide it. The panel keeps no copy of the war but reads it from
 * App on every call; only CrateMark remembers its last state, to notice a crate being won.
 */
using System.Collections;
using Duskroll.Battle.Entry.Windows;
using Duskroll.Battle.Net;
using Duskroll.Crates;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;
using Duskroll.Engine.Text;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Social.Legions.Windows;

/// <summary>State of the current war: both legions, the score and the next action.</summary>
internal sealed class WarPanel : Panel
{
    private const float BarWidth = 900;
    /// <summary>
    /// Shared by the bar and the crate marks, which must stay on the same line.
    /// </summary>
    private const float BarTop = 286;

    private static readonly Picture _photo = new("events/legion-war") { PointsAhead = true };
    private static readonly PanelStyle _shade = new(Look.Night.Fade(0.05f), Look.Night.Fade(0.6f)) { Cut = Look.Cut };
    private static readonly PanelStyle _frame = new(Color.Clear)
    {
        Cut = Look.Cut, Border = 2, BorderColor = Look.Line, TopLine = 4, TopLineColor = Look.Amber,
    };
    private static readonly TextStyle _huge = Look.Value with { Size = 116, Weight = 900, Shadow = new(0, 4) };

    private readonly Side _own = new(isOwn: true);
    private readonly Side _other = new(isOwn: false);
    /// <summary>
    /// Invisible button over the other legion's side. It looks up the opponent at the click, so it
    /// needs no update when the war changes.
    /// </summary>
    private readonly WaitButton _openOther = new("", new(new(Color.Clear), Look.Ink))
    {
        Anchor = Anchor.TopRight, Position = new(-20, -18), Size = new(580, 120), Shines = false,
        Run = static () => LegionWindow.Open(App.ClanWar?.opponentId ?? default),
    };
    /// <summary>
    /// The pivots put the right edge of the own score 36 units left of the centre and the left edge
    /// of the other 36 units right of it, so longer numbers grow outwards, away from the colon.
    /// </summary>
    private readonly Counter _ownScore = MakeScore(Look.Ally, -36, 1);
    private readonly Counter _otherScore = MakeScore(Look.Enemy, 36, 0);
    private readonly Label _colon = new(":", _huge with { Size = 84 })
    {
        Anchor = Anchor.Top, Position = new(0, -118), Size = new(60, 110), Align = Anchor.Centre, Wraps = false,
    };
    private readonly TimeChip _time = new() { Anchor = Anchor.Top, Position = new(0, -34) };
    private readonly Label _result = new(Look.Title with { Size = 44, Shadow = new(0, 3), Align = Engine.Text.TextAlign.Centre })
    {
        Anchor = Anchor.Top, Position = new(0, -28), Size = new(700, 56), Wraps = false,
    };
    private readonly Label _message = new(Look.Heading with { Size = 40, Shadow = new(0, 3), Align = Engine.Text.TextAlign.Centre })
    {
        Anchor = Anchor.Top, Position = new(0, -58), Size = new(900, 120),
    };
    private readonly VersusBar _bar = new() { Anchor = Anchor.Top, Position = new(0, -BarTop), Size = new(BarWidth, 22) };
    /// <summary>
    /// The shares of the bar at which the crates are won; the big one is in the middle.
    /// </summary>
    private readonly CrateMark[] _crates = [new(1 / 3f, isBig: false), new(0.5f, isBig: true), new(2 / 3f, isBig: false)];
    private readonly Label _clash = new(Texts.ClanClash, Look.Strong with { Size = 22 }) { Wraps = false };
    private readonly ClanWarSyncBattleBar _syncBattleBar = new();
    private readonly PriceButton _act = new() { Size = new(370, 64), TakesEnter = true };
    private readonly HorizontalLayout _line;

    public WarPanel() : base(new PanelStyle(Color.Clear))
    {
        Height = 424;
        Children =
        [
            _own, _other, _openOther, _time, _result, _message, _ownScore, _colon, _otherScore, _bar, .. _crates,
            _line = new HorizontalLayout
            {
                Anchor = Anchor.Bottom, Position = new(0, 24), Size = new(BarWidth, 68), Spacing = 24, Align = Anchor.Centre,
                Stretch = false, Children = [_clash, _syncBattleBar, _act],
            },
        ];
    }

    public void Show(LocalProfile profile)
    {
        var (war, date) = (App.ClanWar, App.ClanWarDate);
        // War data may still be present after the player has left the legion, so it counts only
        // together with a legion.
        var hasWar = war != null && profile.HasClan;
        // Runs before the branch, because ShowWithoutWar turns the own side on again.
        foreach (var part in (Widget[])[_own, _other, _openOther, _ownScore, _otherScore, _colon, _bar, .. _crates])
            part.Active = hasWar;
        (_clash.Active, _syncBattleBar.Active) = (hasWar, hasWar);
        _message.Active = !hasWar;
        if (!hasWar)
        {
            ShowWithoutWar(profile, date);
            return;
        }
        // The last argument is what the bonus has added: a modified score of 120 from a plain 100
        // gives 20.
        _own.Show(war!.clanName, war.clanBadgeBg, war.clanBadgePattern, war.ClanSyncWarBonus, war.ClanModifiedScore - war.clanScore);
        _other.Show(
            war.opponentName, war.opponentBadgeBg, war.opponentBadgePattern, war.OpponentSyncWarBonus,
            war.OpponentModifiedScore - war.opponentScore);
        (_ownScore.Value, _otherScore.Value) = (war.ClanModifiedScore, war.OpponentModifiedScore);
        _bar.Show(war.ClanModifiedScore, war.OpponentModifiedScore);
        // The tier depends on the own score alone, and the three crates take their pictures from
        // it.
        var tier = WarTiers.Reached(war.ClanModifiedScore);
        foreach (var crate in _crates)
            crate.Show(tier, war);
        _syncBattleBar.Setup(ClanWarSyncBattleBar.ResultsOf(war, App.ClanWarData.SyncBattleMaxBattles));
        ShowNow(war, date, profile);
    }

    /// <summary>Shows the next possible action, and the time left for it.</summary>
    private void ShowNow(UserProfile.ClanWar war, ClanWarDate? date, LocalProfile profile)
    {
        // A war counts as running only while it is valid and its end lies after the server's time,
        // so the passing of the end is enough to show the result.
        var isRunning = war.valid && war.endDate > App.ServerTime;
        (_time.Until, _time.Words) = (isRunning ? war.endDate : null, "{0}");
        // A draw counts as victory: 40 to 40 gives Victory.
        _result.Text = isRunning ? "" : war.ClanModifiedScore >= war.OpponentModifiedScore ? Texts.Victory : Texts.Defeat;
        _result.Color = war.ClanModifiedScore >= war.OpponentModifiedScore ? Look.Gold : Look.Ink;
        // The order is the priority: waiting rewards come first, then the clash, then the next
        // war. If nothing applies the button is hidden.
        if (App.ClanWarRewards is { enoughContribution: true, chests.Count: > 0 })
            Offer(Ui.Texts.Collect, Look.Claim, ClanWarResultsPopUp.Open);
        else if (isRunning && App.FightsIn(war, profile.PublicId) && war.ClanBattleCount < App.ClanWarData.SyncBattleMaxBattles
            && war.endDate - App.ServerTime >= ClanWarData.TimeForBattle)
        {
            // Offered only to a player who fights in this war, while battles remain and the time
            // left is enough for one. The action is passed as a routine to run, not as a plain
            // click.
            Offer(Texts.ToClanClash, Look.Main, null, static () => App.ScreenManager?.JoinClanClash());
            // Players in the clash's lobby can return to it until the clash starts.
            if (war is { syncBattle.isFought: true, IsInBattleLobby: false })
                (_act.Verb, _act.Interactable) = (Texts.ClashIsOn, false);
        }
        else if (!isRunning && date is { isWarDefinitionDay: true })
            Offer(Texts.NextWar, App.ClanWarParticipation ? Look.Plain : Look.Main, ClanWarJoinPopUp.Open);
        else
            _act.Active = false;
        // The button may have appeared or vanished, so the row is arranged again.
        _line.LayOut();
    }

    /// <summary>
    /// Covers a player without a legion as well as a legion without a war; the first sees neither a
    /// countdown nor the button.
    /// </summary>
    private void ShowWithoutWar(LocalProfile profile, ClanWarDate? date)
    {
        var own = profile.PlayerClan?.Clan;
        // Show has just hidden this side together with the other war parts; it returns if there is
        // a legion to display.
        _own.Active = own != null;
        // A bonus of 0 leaves the bonus line empty.
        _own.Show(own?.name, own?.background ?? default, own?.pattern ?? default, bonus: 0, kills: 0);
        (_time.Until, _result.Text) = (profile.HasClan ? date?.nextClanWarStartingDate : null, "");
        _time.Words = profile.HasClan ? Texts.NextWarIn : "{0}";
        // Players who have just joined a legion may find it at war.
        var isKnown = !profile.HasClan || App.ClanWarFetchedFor == profile.ClanId;
        // Blank until the war data has been fetched for the present legion, so that no wrong claim
        // about a missing war flashes up.
        _message.Text = !isKnown ? "" : App.ClanWarParticipation ? Texts.NoWarYet : Texts.StrongerTogether;
        if (profile.HasClan && date is { isWarDefinitionDay: true })
            Offer(Texts.NextWar, Look.Main, ClanWarJoinPopUp.Open);
        else
            _act.Active = false;
    }

    /// <summary>
    /// Sets all six properties at once, so nothing of an earlier offer, such as its routine, stays
    /// behind. It also makes the button usable again; a caller that wants it disabled must do that
    /// afterwards.
    /// </summary>
    private void Offer(string verb, ButtonStyle style, Action? clicked, Func<IEnumerator?>? run = null)
    {
        (_act.Active, _act.Interactable, _act.Verb, _act.Style, _act.Clicked, _act.Run) = (true, true, verb, style, clicked, run);
    }

    private static Counter MakeScore(Color color, float x, float pivot) => new(_huge with { Color = color })
    {
        // Pivot 1 aligns the number right and pivot 0 left, so the text sits at the edge that the
        // pivot fixes.
        Anchor = Anchor.Top, Pivot = new(pivot, 1), Position = new(x, -112), Size = new(460, 130),
        Align = pivot > 0 ? Anchor.Right : Anchor.Left, Wraps = false,
    };

    protected override void Paint(Painter painter)
    {
        // Painted from back to front: the photo, the shade that keeps texts readable on it, and
        // the frame last so that nothing covers its border.
        painter.PictureInCut(Rect, Look.Cut, _photo, Color.White);
        painter.Panel(Rect, _shade);
        painter.Panel(Rect, _frame);
    }

    /// <summary>One of the two legions.</summary>
    private sealed class Side : Widget
    {
        private readonly BadgeItemUI _badge = new(98);
        private readonly Label _name = new(Look.Title with { Size = 34, Spacing = 1, Shadow = new(0, 3) })
        {
            HasMarkup = false, Wraps = false,
        };
        private readonly Label _bonus = new(Look.Strong with { Size = 22, Shadow = new(0, 2) }) { Wraps = false };

        public Side(bool isOwn)
        {
            var edge = isOwn ? Anchor.TopLeft : Anchor.TopRight;
            // Mirrors the offsets: the name starts 116 units in from the left edge for the own
            // legion and from the right edge for the other.
            var way = isOwn ? 1 : -1;
            (Anchor, Position, Size) = (edge, new(30 * way, -26), new(560, 104));
            (_badge.Anchor, _name.Anchor, _bonus.Anchor) = (edge, edge, edge);
            (_name.Position, _name.Size, _name.Align) = (new(116 * way, -6), new(440, 46), isOwn ? Anchor.Left : Anchor.Right);
            (_bonus.Position, _bonus.Size, _bonus.Align, _bonus.Color) =
                (new(116 * way, -52), new(440, 32), _name.Align, isOwn ? Look.Ally : Look.Enemy);
            Children = [_badge, _name, _bonus];
        }

        public void Show(string? name, UniqueId background, UniqueId pattern, float bonus, long kills)
        {
            _badge.UpdateBadge(background, pattern);
            _name.Text = name ?? "";
            // The bonus is a factor: 1.25 is shown as 25 percent, while 1 or less shows nothing.
            _bonus.Text = bonus > 1 ? Texts.ClashBonus.GetLocalized($"{MathF.Round((bonus - 1) * 100)}", $"{kills:N0}") : "";
        }
    }

    /// <summary>A crate's threshold on the score bar. Jumps when the score passes it.</summary>
    private sealed class CrateMark : Button
    {
        private const float JumpTime = 0.35f;

        private static readonly ButtonStyle _style = new(new(Color.Clear), Look.Ink);

        private readonly float _at;
        private readonly bool _isBig;
        private readonly Image _picture;
        /// <summary>
        /// Null until the first Show, so that a crate already won when the panel opens does not
        /// jump.
        /// </summary>
        private bool? _isWon;
        /// <summary>
        /// Seconds left of the jump; 0 means at rest.
        /// </summary>
        private float _jump;

        public CrateMark(float at, bool isBig) : base(_style)
        {
            (_at, _isBig) = (at, isBig);
            Size = new(isBig ? 78 : 62);
            (Anchor, Pivot) = (Anchor.Top, new(0.5f));
            // Turns the share into an offset from the centre of the bar: 1/3 gives -150, 0.5 gives
            // 0 and 2/3 gives 150.
            Position = new((at - 0.5f) * BarWidth, -BarTop - 8);
            Clicked = ClanWarRewardsPopUp.Open;
            Children = [_picture = new Image { Anchor = Anchor.Fill, StopsPointer = false }];
        }

        public void Show(ClanWarData.ChestReward tier, UserProfile.ClanWar war)
        {
            _picture.Picture = App.Chests.Get(_isBig ? tier.bigChestId : tier.smallChestId)?.Thumbnail;
            // The share must exceed the mark: exactly 0.5 does not yet win the big crate.
            var isWon = WarTiers.ShareOf(war) > _at;
            // Only a change from not won to won starts the jump; refreshing a won crate does not.
            if (isWon && _isWon == false)
                _jump = JumpTime;
            _isWon = isWon;
            (_picture.Grey, _picture.Alpha) = (!isWon, isWon ? 1 : 0.75f);
        }

        protected override void OnFrame()
        {
            if (_jump <= 0)
                return;
            _jump = MathF.Max(0, _jump - Clock.UnscaledDelta);
            // Half a sine wave: the height is 0 at the start, 26 with half the time left, and 0
            // again at the end, so the picture lands exactly where it began.
            _picture.Position = new(0, 26 * MathF.Sin(MathF.PI * _jump / JumpTime));
        }
    }
}
