/*
 * Shows seven rows in which the player climbs from the last to the second, then offers the way to
 * the real leaderboard. Show resets the state, lets Fill invent the people and requests the
 * player's place, which arrives later through ShowPlace. OnFrame derives the whole animation from
 * the time in _passed and calls Number when the player has passed another row. _rows, _people and
 * _scores share one index, which stays with a person; the row where he is seen is calculated from
 * _passedRows.
 */
using System.Globalization;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Social;
using Duskroll.Social.Windows;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Tutorial.Windows;

/// <summary>Explains leagues with an animated leaderboard of invented players, which leads to the real one. The player climbs to the place
/// that he has there.</summary>
public sealed class LeaderboardTutorial : Window
{
    private const int Rows = 7;
    /// <summary>
    /// Index of the player in the arrays, and also the row where his climb ends.
    /// </summary>
    private const int PlayerRow = 1;
    private const float RowStep = RankingRow.RowHeight + 8;
    private const float RestTime = 1;
    /// <summary>
    /// The climb starts after RestTime and ends at 1 + 2.6 = 3.6 s, 0.9 s before the button
    /// appears.
    /// </summary>
    private const float ClimbTime = 2.6f;
    private const float ContinueTime = 4.5f;

    /// <summary>
    /// Points relative to the player's own, one entry for each row, with 0 at PlayerRow. Fill cuts
    /// negative results off: with 20 points the rows show 45, 20, 15, 5, 0, 0 and 0.
    /// </summary>
    private static readonly int[] _scores = [25, 0, -5, -15, -30, -35, -50];

    private readonly PlayerLeaderboardItem[] _rows =
    [
        .. Enumerable.Range(0, Rows).Select(static _ => new PlayerLeaderboardItem { Anchor = Anchor.TopEdge, Interactable = true }),
    ];
    private readonly PlayerLeaderboardItem.PlayerLeaderboardInfo[] _people = new PlayerLeaderboardItem.PlayerLeaderboardInfo[Rows];
    private Button _continue = null!;
    private float _passed;
    /// <summary>
    /// Rows climbed at the last numbering. The -1 from Show differs from any real count, so the
    /// first frame numbers the rows.
    /// </summary>
    private int _passedRows;

    /// <summary>The player's place in the league's ranking; 0 while it is unknown.</summary>
    private int _place;

    /// <summary>The row from which the player climbs. Without points he can't have overtaken anybody.</summary>
    private static int FirstRow => App.UserProfile is { LeagueScore: > 0 } ? Rows - 1 : PlayerRow;

    public override void Show()
    {
        _continue.Active = false;
        (_passed, _passedRows, _place) = (0, -1, 0);
        Fill();
        base.Show();
        // The answer may come at any time of the animation; until then the rows have no place
        // numbers.
        App.GetPlayerInLeague(App.UserProfile!.SubLeague ?? "").Then(ShowPlace);
        HeldWindow.Hold(this, ContinueTime);
    }

    protected override void Build() => Children =
    [
        new Panel(Look.Window)
        {
            Size = new(1100, 860), Children =
            [
                new Label(Texts.HowLeaguesGo, Look.Title with { Size = 40 })
                {
                    Anchor = Anchor.TopEdge, Margins = new(60, 44, 60, 0), Height = 56, Wraps = false,
                },
                new Label(Texts.EachBattle, Look.Body)
                {
                    Anchor = Anchor.TopEdge, Margins = new(60, 104, 60, 0), Height = 40, Wraps = false,
                },
                new Widget { Anchor = Anchor.TopEdge, Margins = new(60, 172, 60, 0), Height = Rows * RowStep, Children = _rows },
                _continue = new Button(Texts.SeeLeague, Look.Main)
                {
                    Anchor = Anchor.Bottom, Position = new(0, 44), Size = new(420, 84), TakesEnter = true, Clicked = Continue,
                },
            ],
        },
    ];

    protected override void OnFrame()
    {
        base.OnFrame();
        _passed += Clock.UnscaledDelta;
        // Rows climbed so far, with fractions, from 0 to 5. After 2.3 s it is 5 * 1.3 / 2.6 = 2.5.
        // Without points it stays 0, and nothing moves.
        var climbed = (FirstRow - PlayerRow) * Maths.Clamp01((_passed - RestTime) / ClimbTime);
        // The places change halfway.
        if ((int)(climbed + 0.5f) is var rows && rows != _passedRows)
        {
            _passedRows = rows;
            Number();
            // Silent for the first numbering, when nobody has been passed yet.
            if (rows > 0)
                App.GarageAudio?.PlaySelectTank();
        }
        // The first row stands still. The others start one row higher and make way as the player
        // passes: at 2.5 he is at 6 - 2.5 = 3.5, where he meets index 4 at 3 + 0.5.
        for (var i = 0; i < Rows; i++)
            _rows[i].Position = new(
                0, -RowStep * (i == PlayerRow ? FirstRow - climbed : i == 0 ? 0 : i - 1 + Maths.Clamp01(climbed - (FirstRow - i))));
        if (_passed >= ContinueTime && !_continue.Active)
            _continue.Active = true;
    }

    private void Fill()
    {
        var profile = App.UserProfile!;
        // Needs at least seven names, since the index of the row is used directly. Missing flags
        // are replaced by the first one.
        var names = GameData.Current.BotNames.All.Randomize().ToList();
        var flags = App.Flags.OfContinent(FlagData.Continent.Europe).Randomize().ToList();
        for (var i = 0; i < Rows; i++)
        {
            var isPlayer = i == PlayerRow;
            _people[i] = new()
            {
                name = isPlayer ? profile.Nickname : names[i],
                flag = isPlayer ? profile.CountryFlag?.Sprite : (flags.ElementAtOrDefault(i) ?? App.Flags[0]).Sprite,
                rank = isPlayer ? profile.Rank.Sprite : GameData.Current.Ranks[0].Sprite,
                score = $"{Math.Max(0, profile.LeagueScore + _scores[i])}",
                isPlayer = isPlayer,
            };
        }
        // Puts the player's row last among its siblings, so that it is painted over those that it
        // passes.
        _rows[PlayerRow].Object.SiblingIndex = Rows;
    }

    private void ShowPlace(Rankings.UserInRank? own)
    {
        // A missing, unreadable or negative position becomes 0, which counts as unknown.
        _place = int.TryParse(own?.position, CultureInfo.InvariantCulture, out var place) ? Math.Max(0, place) : 0;
        Number();
    }

    /// <summary>Updates the place numbers.</summary>
    private void Number()
    {
        for (var i = 0; i < Rows; i++)
        {
            // After three rows climbed from row 6 the player is in row 3; index 4 has moved down
            // to row 4, and index 3 is still in row 2.
            var row = i == 0 ? 0 : i == PlayerRow ? FirstRow - _passedRows : i - (i > FirstRow - _passedRows ? 0 : 1);
            // Counts from the final place: a player in place 12 starts as 12 - 1 + 6 = 17 and ends
            // as 12.
            _people[i].position = _place == 0 ? null : $"{_place - PlayerRow + row}";
            _rows[i].SetUp(_people[i]);
        }
        // Nobody is ahead of the first.
        _rows[0].Active = _place != 1;
    }

    private void Continue()
    {
        Back();
        LeaderboardsWindow.Open();
    }
}
