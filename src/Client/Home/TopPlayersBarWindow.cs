/*
 * Loads up to three short rankings and shows them in turn. Enabling the window and each server
 * sync lead to ReloadBar, which empties the lists and starts a routine per ranking; each routine
 * fills its own slot when its answers have come. OnFrame runs the timer, fades the panel and lets
 * ChangeCurrentBar pick the next filled slot. The routines don't touch the widgets, so a ranking
 * that fails to load is simply left out of the rotation.
 */
using System.Collections;
using System.Globalization;
using Duskroll.Core.Languages;
using Duskroll.Data;
using Duskroll.Engine.Animation;
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server;
using Duskroll.Social;
using Duskroll.Social.Windows;
using Duskroll.Ui;

namespace Duskroll.Home;

/// <summary>Rotates through the top three players of all time, of the week, and the top three legions. Hidden until the server has sent one
/// of them, and while the tank's attributes need the space.</summary>
public sealed class TopPlayersBarWindow(TankPlate plate) : Window
{
    private const int MinBattles = 4;
    private const int Places = 3;
    /// <summary>
    /// Only the first three of these are shown.
    /// </summary>
    private const int AskedLegions = 100;
    private const float SwapListTime = 6;
    private const float FadeTime = 0.4f;

    /// <summary>
    /// Indexed by Bars. Slot 0 belongs to None and stays null, hence four slots for three rankings.
    /// Null marks a ranking that hasn't loaded.
    /// </summary>
    private readonly TopPlayerBarItem.Entry[]?[] _lists = new TopPlayerBarItem.Entry[]?[4];
    private VerticalLayout _panel = null!;
    private Label _title = null!;
    private RowList<TopPlayerBarItem> _rows = null!;
    private Bars _currentBar;
    /// <summary>
    /// Seconds since the current ranking appeared. It only returns to 0 when a ranking is shown.
    /// </summary>
    private float _timer;

    /// <summary>
    /// The values are slots in the lists, and their order is the order of rotation.
    /// ChangeCurrentBar counts on None being 0 and the rankings 1 to 3.
    /// </summary>
    private enum Bars { None, TopPlayers, TournamentPlayers, Clans }

    private static bool HasEnoughBattles => App.UserProfile is { } profile && profile.Stats.Battles >= MinBattles;

    protected override Animator? MakeMotion() => WindowMotion.Slide(this, new(-80, 0));

    protected override void Build() => Children =
    [
        _panel = new VerticalLayout
        {
            Anchor = Anchor.TopLeft, Position = new(172, -486), Width = 340, Active = false,
            Children =
            [
                _title = new Label(Look.Caption with { Color = Look.Ink.Fade(0.8f), Shadow = new(0, 2) }) { Height = 34, Wraps = false },
                _rows = new(static () => new TopPlayerBarItem(), new VerticalLayout()),
                new Button(new ButtonStyle(new(Color.Clear), Look.Ink))
                {
                    Anchor = Anchor.Fill, Margins = new(-10), IgnoresLayout = true, Clicked = OpenRanking,
                },
            ],
        },
    ];

    protected override void OnEnabled()
    {
        App.ServerSyncDone += ReloadBar;
        // Doesn't wait for the next sync, which may be some time away.
        ReloadBar();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        // Without this, enabling the window again would add a second handler and load everything
        // twice per sync.
        App.ServerSyncDone -= ReloadBar;
    }

    protected override void OnFrame()
    {
        if (!HasEnoughBattles)
            return;
        _timer += Clock.UnscaledDelta;
        // While nothing is shown this tries in each frame, so the first ranking to load appears at
        // once instead of after six seconds.
        if (_timer >= SwapListTime || _currentBar == Bars.None)
            ChangeCurrentBar();
        // The nearer end of the period sets the fade: 0.2 seconds after the start or before the
        // end gives 0.2 / 0.4 = 0.5, and between 0.4 and 5.6 seconds the panel is opaque. The
        // rotation goes on unseen while the attributes are unfolded.
        _panel.Alpha = plate.IsUnfolded ? 0 : Maths.Clamp01(MathF.Min(_timer, SwapListTime - _timer) / FadeTime);
    }

    private void ReloadBar()
    {
        // Emptied before asking, so that a ranking whose new request fails disappears instead of
        // showing old places.
        Array.Clear(_lists);
        _currentBar = Bars.None;
        _panel.Active = false;
        // Enough battles also means that there is a profile, which the weekly request below relies
        // on.
        if (!HasEnoughBattles || !App.GetMetagameHandlerClient().IsConnected)
            return;
        StartRoutine(LoadPlayers(Bars.TopPlayers, static () => App.GetBestPlayers(0, Places - 1)));
        // A negative week leaves out the weekly ranking.
        if (App.UserProfile!.CurrentLeagueWeek is var week and >= 0)
            StartRoutine(LoadPlayers(Bars.TournamentPlayers, () => App.GetWeeklyTournament(0, Places - 1, week)));
        StartRoutine(LoadClans());
    }

    /// <summary>
    /// Needs two requests in a row, since the ranking only gives ids and scores, and names and
    /// flags come with the players' infos. The slot stays null if either fails or fewer than three
    /// places come back.
    /// </summary>
    private IEnumerator LoadPlayers(Bars bar, Func<Task<Rankings?>> ask)
    {
        var best = ask();
        yield return best;
        if (!best.Valid || best.Result!.ranking is not { Count: >= Places } ranking)
            yield break;
        var infos = App.GetPlayersInfosRanking([.. ranking.Values.Select(static place => place.userId.ToString())]);
        yield return infos;
        if (!infos.Valid)
            yield break;
        var flags = GameData.Current.Flags;
        // Sorts by score rather than relying on the order of the ranking's values; a score that
        // can't be read counts as 0. Players without infos drop out, and an unknown flag becomes
        // the first one, since a row without a flag would show a legion's badge.
        var players = ranking.Values.OrderByDescending(
            static place => long.TryParse(place.score, NumberStyles.Integer, CultureInfo.InvariantCulture, out var score) ? score : 0)
            .Select(place => infos.Result!.users?.Find(user => user.publicId == place.userId)).OfType<Rankings.PlayerInfoInRank>()
            .Take(Places).Select(user => new TopPlayerBarItem.Entry(user.name ?? "", flags.Get(user.countryFlagId) ?? flags[0], null))
                .ToArray();
        // After such losses two players are still shown, but not a single one.
        if (players.Length > 1)
            _lists[(int)bar] = players;
    }

    /// <summary>
    /// One request is enough, as it brings names and icons. The server's order is kept.
    /// </summary>
    private IEnumerator LoadClans()
    {
        var best = App.GetTopLegions(AskedLegions);
        yield return best;
        if (best.Valid && best.Result!.clans is { Count: >= Places } clans)
            _lists[(int)Bars.Clans] =
            [
                .. clans.Take(Places).Select(static clan => new TopPlayerBarItem.Entry(clan.name ?? "", null, clan.metadata?.icon)),
            ];
    }

    /// <summary>Switches to the next ranking that has loaded, if there is another.</summary>
    private void ChangeCurrentBar()
    {
        for (var step = 1; step <= 3; step++)
        {
            // After 2 this tries 3, 1 and then 2 itself, so a ranking that is alone starts over;
            // after None it tries 1, 2, 3.
            var next = (((int)_currentBar + step - 1) % 3) + 1;
            if (_lists[next] is { } list)
            {
                (_currentBar, _timer) = ((Bars)next, 0);
                Show(list);
                return;
            }
        }
    }

    private void Show(TopPlayerBarItem.Entry[] list)
    {
        var place = 0;
        _title.Text = TitleOf(_currentBar);
        // Rows are numbered in the order in which the list fills them, starting with 1.
        _rows.Show(list, (row, entry) => row.Init(entry, ++place));
        _panel.Active = true;
    }

    /// <summary>Opens the ranking that is shown.</summary>
    private void OpenRanking() => LeaderboardsWindow.Open(_currentBar switch
    {
        Bars.TournamentPlayers => LeaderboardsWindow.LeaderboardTabs.Weekly,
        Bars.Clans => LeaderboardsWindow.LeaderboardTabs.BestLegions,
        _ => LeaderboardsWindow.LeaderboardTabs.BestPlayers,
    });

    private static LocalizationKey TitleOf(Bars bar) => bar switch
    {
        Bars.TournamentPlayers => Texts.BestThisWeek,
        Bars.Clans => Texts.BestLegions,
        _ => Texts.BestOfAll,
    };
}
