/*
 * Shows the legion's war in the top bar of the home screen, and the button that leads to the
 * legion. Each part tells by IsThere whether it has something to show, takes its content from App
 * and the profile in Refresh, and opens a window in Open. The numbers 0 to 2 put rewards before
 * the countdown and the countdown before the score. That order matters, because
 * ClanWarTopBarController stays available after its war has ended and would otherwise hide the
 * other two. LegionButton stands apart from HomeWar but counts the same rewards in its alert.
 */
using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Players.Windows;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Social.Legions.Windows;

/// <summary>The legion's war in the top bar of the home screen. The first subclass that is available is shown.</summary>
public abstract class HomeWar : Button, IHomePart
{
    private static readonly ButtonStyle _style = new(new(Color.Clear), Look.Ink);

    protected HomeWar() : base(_style)
    {
        (Anchor, Shines) = (Anchor.Fill, false);
        // Binds the subclass's Open without running it, so the subclass need not be fully
        // constructed here.
        Clicked = Open;
    }

    public abstract bool IsThere { get; }

    /// <summary>
    /// Explicit, so that outside calls go through IHomePart while subclasses override the protected
    /// method.
    /// </summary>
    void IHomePart.Refresh(LocalProfile profile) => Refresh(profile);

    protected abstract void Refresh(LocalProfile profile);

    protected abstract void Open();

    protected static Label MakeTitle(float size = 30) => new(
        Look.Title with { Size = size, Spacing = 2, Align = Engine.Text.TextAlign.Centre })
    {
        Anchor = Anchor.Top, Position = new(0, -14), Size = new(500, 44), Wraps = false,
    };

    protected static Label MakeNote() => new(Look.Strong with { Size = 20, Color = Look.AmberLight })
    {
        Anchor = Anchor.Top, Position = new(0, -60), Size = new(460, 30), Align = Anchor.Centre, Wraps = false,
    };
}

/// <summary>Rewards of the last war to collect.</summary>
[HomePart(HomeEdge.Notch, 0)]
public sealed class ClanWarRewardsTopBarController : HomeWar
{
    private readonly Label _title = MakeTitle();
    private readonly Label _note = MakeNote();

    public ClanWarRewardsTopBarController() => Children = [_title, _note];

    /// <summary>
    /// The war is needed too, as Refresh compares its scores.
    /// </summary>
    public override bool IsThere => App.ClanWar != null && App.ClanWarRewards is { enoughContribution: true, chests.Count: > 0 };

    protected override void Refresh(LocalProfile profile)
    {
        if (App.ClanWar is not { } war)
            return;
        // Equal scores count as a victory.
        var isVictory = war.ClanModifiedScore >= war.OpponentModifiedScore;
        (_title.Text, _title.Color) = (isVictory ? Texts.Victory : Texts.Defeat, isVictory ? Look.Gold : Look.Ink);
        (_note.Text, _note.Color) = (Texts.CratesWait.GetLocalized($"{App.ClanWarRewards?.chests?.Count ?? 0}"), Look.Good);
    }

    protected override void Open() => ClanWarResultsPopUp.Open();
}

/// <summary>Countdown to the next war.</summary>
[HomePart(HomeEdge.Notch, 1)]
public sealed class ClanWarJoinTopBarController : HomeWar
{
    private readonly BadgeItemUI _clanBadge = new(54) { Anchor = Anchor.TopLeft, Position = new(34, -12) };
    private readonly Countdown _clanWarStartingLabel = new(Look.Title with { Size = 30, Spacing = 1, Align = Engine.Text.TextAlign.Centre })
    {
        Anchor = Anchor.Top, Position = new(0, -14), Size = new(400, 44), Words = Texts.WarIn, Wraps = false,
    };

    private readonly Label _note = MakeNote();

    public ClanWarJoinTopBarController() => Children = [_clanBadge, _clanWarStartingLabel, _note];

    /// <summary>Stays until the new war is fetched. Otherwise the last one would be shown in between.</summary>
    public override bool IsThere => App.ClanWarDate is { isWarDefinitionDay: true } date
        && date.nextClanWarStartingDate + App.ClockTolerance > App.ServerTime && App.UserProfile is { HasClan: true };

    protected override void Refresh(LocalProfile profile)
    {
        // The badge and texts need the legion; without one they stay as they were.
        if (profile.PlayerClan?.Clan is not { } clan)
            return;
        _clanBadge.UpdateBadge(clan.background, clan.pattern);
        // Null when no date is known, which leaves the countdown without a target.
        _clanWarStartingLabel.Until = App.ClanWarDate?.nextClanWarStartingDate;
        // A legion that takes part sees how its last war went; otherwise the note asks whether to
        // take part.
        _note.Text = App.ClanWarParticipation ? LastWar : Texts.TakePartQuestion;
    }

    /// <summary>
    /// A war without the legion's name counts as no earlier war. Otherwise the sign of the
    /// difference decides: 120 against 90 gives 30 and Won, 90 against 120 gives -30 and Lost,
    /// equal scores give Draw.
    /// </summary>
    private static string LastWar => App.ClanWar is not { clanName: not null } war ? Texts.WeTakePart
        : Texts.LastTime.GetLocalized(
            (war.ClanModifiedScore - war.OpponentModifiedScore) switch { > 0 => Texts.Won, < 0 => Texts.Lost, _ => Texts.Draw });

    protected override void Open() => ClanWarJoinPopUp.Open();
}

/// <summary>Score of the current war, or of one that has just ended.</summary>
[HomePart(HomeEdge.Notch, 2)]
public sealed class ClanWarTopBarController : HomeWar
{
    private static readonly TextStyle _number = Look.Value with { Size = 30, Weight = 800 };

    private readonly BadgeItemUI _clanBadge = new(54) { Anchor = Anchor.TopLeft, Position = new(30, -8) };
    private readonly BadgeItemUI _opponentBadge = new(54) { Anchor = Anchor.TopRight, Position = new(-30, -8) };
    /// <summary>
    /// Aligned right, and the opponent's score left, so that both numbers grow away from the colon
    /// between them.
    /// </summary>
    private readonly Counter _clanScoreLabel = new(_number with { Color = Look.Ally })
    {
        Anchor = Anchor.Top, Position = new(-104, -8), Size = new(140, 40), Align = Anchor.Right, Wraps = false,
    };
    private readonly Counter _opponentScoreLabel = new(_number with { Color = Look.Enemy })
    {
        Anchor = Anchor.Top, Position = new(104, -8), Size = new(140, 40), Align = Anchor.Left, Wraps = false,
    };
    private readonly VersusBar _bar = new() { Anchor = Anchor.Top, Position = new(0, -52), Size = new(350, 12) };
    private readonly Label _clanName = MakeName(Anchor.TopLeft, Look.Ally);
    private readonly Label _opponentName = MakeName(Anchor.TopRight, Look.Enemy);
    /// <summary>
    /// Shares its place with _resultLabel; Refresh gives content to one of the two and empties the
    /// other.
    /// </summary>
    private readonly Countdown _remainingTimeLabel = new(Look.Strong with { Size = 18 })
    {
        Anchor = Anchor.Top, Position = new(0, -72), Size = new(140, 26), Align = Anchor.Centre, Wraps = false,
    };
    private readonly Label _resultLabel = new(Look.Strong with { Size = 18 })
    {
        Anchor = Anchor.Top, Position = new(0, -72), Size = new(140, 26), Align = Anchor.Centre, Wraps = false,
    };

    public ClanWarTopBarController()
    {
        Children =
        [
            _clanBadge, _opponentBadge, _clanScoreLabel,
            new Label(":", _number)
            {
                Anchor = Anchor.Top, Position = new(0, -6), Size = new(40, 40), Align = Anchor.Centre, Wraps = false,
            },
            _opponentScoreLabel, _bar, _clanName, _opponentName, _remainingTimeLabel, _resultLabel,
        ];
        // Replaces the countdown by the result.
        _remainingTimeLabel.Ended = static () => App.UserProfile?.Touch();
    }

    /// <summary>
    /// The date is not compared with the clock, so a war that is over is still shown, with its
    /// result.
    /// </summary>
    public override bool IsThere => App.ClanWar is { endDate: not null };

    protected override void Refresh(LocalProfile profile)
    {
        if (App.ClanWar is not { } war)
            return;
        var (own, other) = (war.ClanModifiedScore, war.OpponentModifiedScore);
        // The profile's legion is newer than the war's data.
        var clan = profile.PlayerClan?.Clan is { } legion && legion.publicId == war.clanId ? legion : null;
        // If the player's legion is not the one in the war, clan is null and the badge stored with
        // the war is used.
        _clanBadge.UpdateBadge(clan?.background ?? war.clanBadgeBg, clan?.pattern ?? war.clanBadgePattern);
        _opponentBadge.UpdateBadge(war.opponentBadgeBg, war.opponentBadgePattern);
        (_clanName.Text, _opponentName.Text) = (war.clanName ?? "", war.opponentName ?? "");
        (_clanScoreLabel.Value, _opponentScoreLabel.Value) = (own, other);
        _bar.Show(own, other);
        // A missing end date makes the comparison false, so such a war, like an invalid one, shows
        // a result and no countdown.
        var isRunning = war.valid && war.endDate > App.ServerTime;
        (_remainingTimeLabel.Until, _resultLabel.Text) =
            (isRunning ? war.endDate : null, isRunning ? "" : own >= other ? Texts.Victory : Texts.Defeat);
    }

    protected override void Open() => LocalUserProfileWindow.Open(LocalUserProfileWindow.LocalUserProfileWindows.Legion);

    /// <summary>Creates the label with a legion's name, below its badge.</summary>
    private static Label MakeName(Anchor corner, Color color) => new(
        Look.Small with { Size = 18, Weight = 700, Capitals = true, Color = color })
    {
        // The offset changes sign with the corner: 34 moves in from the left edge, -34 from the
        // right one. Markup is off, so a name is shown as it was written.
        Anchor = corner, Position = new(corner == Anchor.TopLeft ? 34 : -34, -72), Size = new(172, 26),
        Align = corner == Anchor.TopLeft ? Anchor.Left : Anchor.Right, HasMarkup = false, Wraps = false,
    };
}

/// <summary>Opens the player's legion, or the search for one.</summary>
[HomePart(HomeEdge.Left, 11)]
public sealed class LegionButton : HomeButton
{
    /// <summary>
    /// Takes the place of the badge while the player has no legion.
    /// </summary>
    private static readonly Picture _anyLegion = new("places/legion");

    private readonly BadgeItemUI _badge = new(58) { Anchor = Anchor.Top, Position = new(0, -5), Active = false };

    public LegionButton() : base("legion", Texts.Legion)
    {
        Object.AddChild(_badge.Object);
        // Behind the alert badge.
        _badge.Object.SiblingIndex = 0;
    }

    /// <summary>
    /// A member keeps the button even below the level for joining.
    /// </summary>
    public override bool IsThere =>
        App.UserProfile is { } profile && (profile.HasClan || profile.PlayerLevel.Level >= App.Clan.MinLevelToJoinClan);

    protected override void Open(ScreenManager menus) => LocalUserProfileWindow.Open(LocalUserProfileWindow.LocalUserProfileWindows.Legion);

    /// <summary>Number of applications that the player may answer, in the legion's chat.</summary>
    public static int WaitingFor(LocalProfile profile) =>
        App.AnswersApplications ? profile.PlayerClan?.Clan?.pendingApplications?.Count ?? 0 : 0;

    /// <summary>Counts invitations, applications and war rewards. Players without a legion are told once they may join one.</summary>
    protected override void Refresh(LocalProfile profile)
    {
        // Either may be null: dealings can hold invitations while the player has no legion.
        var (dealings, clan) = (profile.PlayerClan, profile.PlayerClan?.Clan);
        // Invitations count while the player has no legion, applications once there is one, and
        // waiting rewards add 1 whatever the number of crates. Two invitations and three crates
        // give 2 + 0 + 1 = 3.
        var news = (clan == null ? dealings?.PendingInvites?.Count ?? 0 : 0) + WaitingFor(profile)
            + (App.ClanWarRewards is { enoughContribution: true, chests.Count: > 0 } ? 1 : 0);
        // A count goes before the plain mark, which is meant for players without a legion whose
        // tutorial is not done.
        if (news > 0)
            Alert.Count = news;
        else
            Alert.IsOn = clan == null && !profile.LegionTutorialDone;
        (_badge.Active, Icon) = (clan != null, clan == null ? _anyLegion : null);
        // Without a legion the badge is hidden, so the default ids are not seen.
        _badge.UpdateBadge(clan?.background ?? default, clan?.pattern ?? default);
    }
}
