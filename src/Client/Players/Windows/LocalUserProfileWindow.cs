/*
 * Opens the player's own profile and fills it with his level, rank, medals and legion state. Open
 * takes the window from the screen manager, selects the page and shows the screen; Show and each
 * change of tab then run ShowPage, which adapts the ground, title and purses. Medals the player
 * has already clicked are kept in the preferences as one text of marks, each followed by a space.
 * SetUpMedals reads that text to decide which medals glow, and RememberMedal extends it after a
 * click.
 */
using System.Globalization;
using Duskroll.Career;
using Duskroll.Data;
using Duskroll.Engine.Storage;
using Duskroll.Events;
using Duskroll.Garage.Windows;
using Duskroll.Social.Linking.Windows;
using Duskroll.Ui;

namespace Duskroll.Players.Windows;

/// <summary>The player's own profile: medals, legion, and the battles of both.</summary>
public sealed partial class LocalUserProfileWindow : UserProfileWindow
{
    private static readonly GarageCamera.Framing _inMiddle = new(
        new(-0.035f, 0.01f, 0), -5.5f, Step: new(0.72f, -0.05f), Yaw: 212, Width: 32, Margins: (0.52f, 0.5f));

    /// <summary>Pages in the order of the tabs.</summary>
    public enum LocalUserProfileWindows { Individual, Legion, SearchLegion, Battles, BattlesLegion }

    /// <summary>The open page, which is kept for the next visit.</summary>
    public LocalUserProfileWindows CurrentWindow
    {
        // The enum's values are the indexes of the tabs, so no table is needed between them.
        get => (LocalUserProfileWindows)_tabs.Open;
        set => _tabs.Open = (int)value;
    }

    /// <summary>Its own screen, which replaces the current one.</summary>
    public override UIScreen Screen => field ??= new SceneObject("Profile").Add(new UIScreen { Windows = { this } });

    private static Preferences Preferences => Host.Current.Get<Preferences>();

    /// <summary>
    /// Does nothing while there is no screen manager. The page is selected before the screen is
    /// shown, so the former page doesn't appear first.
    /// </summary>
    public static void Open(LocalUserProfileWindows page = LocalUserProfileWindows.Individual)
    {
        if (App.ScreenManager is not { } menus)
            return;
        var window = menus.Take<LocalUserProfileWindow>();
        window.CurrentWindow = page;
        menus.ShowScreen(window.Screen);
    }

    public override void Show()
    {
        base.Show();
        // Needed even if the tab hasn't changed: ShowPage loads the battles only while the window
        // is active in the scene, and Open selects the page before that.
        ShowPage();
        // Each medal starts 0.05 seconds after the one before, so the third waits 0.1 seconds and
        // the swing runs along the row.
        for (var i = 0; i < _medals.Count; i++)
            _medals[i].Swing(0.05f * i);
    }

    public override void Dismiss()
    {
        base.Dismiss();
        GarageTankSelectController.Current?.HasPanels = false;
    }

    /// <summary>Keeps the player's tank in the hangar, where the camera can orbit it.</summary>
    protected override void ShowTank() => GarageTankSelectController.Current?.Framed = _inMiddle;

    /// <summary>No actions on the own profile.</summary>
    public override void SetButtons()
    {
    }

    public override void SetClan()
    {
        base.SetClan();
        _keepSafe.Active = LinkAccountFoundWindow.IsOffered;
        _keepSafe.Text = LinkAccountFoundWindow.Invitation;
        // The pattern also fails while no profile is loaded, so the button stays hidden until it
        // is known that the player has no legion.
        _findLegion.Active = App.UserProfile is { HasClan: false } && _tabs.Tabs[(int)LocalUserProfileWindows.SearchLegion].Active;
    }

    protected override void ShowLevel(Profile profile)
    {
        // The cast to float below keeps the fraction: 30 of 40 battles fill 0.75 of the meter,
        // where whole numbers would give 0.
        var (battles, needed) = profile.LevelBattles;
        _level.Show(
            profile.PlayerLevel.Title,
            profile.NextLevel == null ? Texts.Highest : Texts.BattlesOf.GetLocalized($"{battles:N0}", $"{needed:N0}"),
            (float)battles / needed);
        // Without a next rank the meter is full and nothing is divided. Otherwise the added 0.1f
        // makes the division a float one and keeps the share just above zero at a score of 0.
        var (score, nextRank) = (profile.Stats.Score, App.Ranks.GetNext(profile.Rank));
        _score.Show(Texts.Rank,
            $"{Home.TopBar.MinifyLong(score)} / {(nextRank == null ? Texts.Highest : Home.TopBar.MinifyLong(nextRank.ScoreNeeded))}",
            nextRank == null ? 1 : (score + 0.1f) / nextRank.ScoreNeeded);
    }

    /// <summary>Lists all medals, won ones first. Weekly medals are only listed when won.</summary>
    protected override void SetUpMedals(Profile profile)
    {
        // A profile without a list of medals counts as one that has won none.
        var won = (profile.Medals ?? []).Select(static medal => medal.UniqueId).ToHashSet();
        var seen = Preferences.GetText(LocalProfile.SeenMedalsKey);
        // The sort is stable, so within the won and the missing medals the order of App.Medals
        // remains.
        var shown = App.Medals.Where(medal => won.Contains(medal.UniqueId) || !medal.ResetByLeague)
            .OrderByDescending(medal => won.Contains(medal.UniqueId)).ToList();
        _medals.Show(shown, (item, medal) =>
        {
            var isWon = won.Contains(medal.UniqueId);
            // The lowest place that still earns the medal, taken from the first reward that names
            // it, or 0 if none does. MedalRequirementWindow uses it only if there is neither a cup
            // nor a described way.
            var from = App.TournamentRewards.FirstOrDefault(prize => prize.Medal?.UniqueId == medal.UniqueId)?.ToPosition ?? 0;
            item.Setup(
                medal.Sprite, medal.Title, isWon,
                App.Tournaments.FirstOrDefault(cup => cup.Medal?.UniqueId == medal.UniqueId),
                from, DescribeWay(medal));
            // A missing medal never glows. For a weekly one the mark contains the week, so winning
            // it again in another week makes it glow again.
            item.IsUntouched = isWon && !seen.Contains(MarkOf(medal), StringComparison.Ordinal);
            item.Touched = () => RememberMedal(medal);
        });
        _medalCount.Text = Texts.MedalsOf.GetLocalized($"{shown.Count(medal => won.Contains(medal.UniqueId))}", $"{shown.Count}");
    }

    /// <summary>Describes medals for ranks and leagues.</summary>
    private static string DescribeWay(MedalData medal) =>
        App.Ranks.FirstOrDefault(rank => rank.Medal == medal) is { } rank ? Texts.ReachRank.GetLocalized(rank.Title)
        : App.Leagues.FirstOrDefault(league => league.Medal == medal) is { } league ? Texts.ReachLeague.GetLocalized(league.Title)
        : "";

    /// <summary>Weekly medals can be won again: each week's is another one.</summary>
    private static string MarkOf(MedalData medal) => $"{medal.UniqueId}{(medal.ResetByLeague ? Week : "")}";

    /// <summary>
    /// The slash tells weekly marks from lasting ones, and RememberMedal relies on it. The
    /// invariant culture fixes the calendar; with the player's own, a change of language could
    /// alter the mark and make old medals glow again.
    /// </summary>
    private static string Week => string.Create(CultureInfo.InvariantCulture, $"/{App.UserProfile?.NextLeagueReset:yyMMdd}");

    private static void RememberMedal(MedalData medal)
    {
        // A medal that is already noted needs no writing, so repeated clicks leave the text alone.
        if (Preferences.GetText(LocalProfile.SeenMedalsKey) is var seen && seen.Contains(MarkOf(medal), StringComparison.Ordinal))
            return;
        // Forgets the medals of former weeks.
        var current = seen.Split(' ').Where(static mark => !mark.Contains('/') || mark.EndsWith(Week, StringComparison.Ordinal));
        // The closing space keeps the marks apart next time. Splitting "a b " gives "a", "b" and
        // an empty part; that part has no slash and passes the filter, so joining gives "a b "
        // again and adding c makes "a b c ". A filter that dropped empty parts would glue the last
        // two marks together.
        Preferences.Set(LocalProfile.SeenMedalsKey, $"{string.Join(' ', current)}{MarkOf(medal)} ");
    }

    private void ShowPage()
    {
        var page = CurrentWindow;
        // The first page leaves the hangar with the tank in view, so it has neither the ground nor
        // the purses.
        _ground.Active = page != LocalUserProfileWindows.Individual;
        _bar.Title = page switch
        {
            LocalUserProfileWindows.Individual => Texts.Profile,
            LocalUserProfileWindows.Battles => Texts.MyBattles,
            _ => Texts.Legion,
        };
        foreach (var purse in _purses)
            purse.Active = page != LocalUserProfileWindows.Individual;
        // A page can be selected before the window is on the screen. Show calls this method again,
        // and the battles are requested then.
        if (page == LocalUserProfileWindows.Battles && ActiveInScene)
            ShowBattlesWindow();
    }
}
