/*
 * Fills a table with the results of one past battle and shows it over the map's picture. Setup
 * orders the results, hands each to a table row and sets the team scores, the titles and the
 * picture. GrowFrom starts the animation at a row of the list, and OnFrame advances it until the
 * grow time has passed. Each of these steps, and each resize, ends in Stretch, which derives the
 * picture's place and the content's opacity from the elapsed time. Stretch also uses the picture's
 * proportions, so Setup belongs before GrowFrom.
 */
using System.Globalization;
using Duskroll.Battle.Net;
using Duskroll.Battle.View.Hud.Scores;
using Duskroll.Data;
using Duskroll.Engine.Animation;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;
using Duskroll.Players.Records;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;
using static Duskroll.Players.Windows.UserBattleHistorySummary;

namespace Duskroll.Players.Windows;

/// <summary>Scoreboard of a past battle, over a picture of its map.</summary>
public sealed class UserBattleHistoryScoreboard : Window
{
    private const float GrowTime = 0.25f;
    private const int NoTeam = (int)GameTeam.None;

    private static readonly PanelStyle _board = new(Look.Raised.Fade(0.9f), Look.Night.Fade(0.92f))
    {
        Cut = Look.CutLarge, Border = 2, BorderColor = Look.Line, TopLine = 5, TopLineColor = Look.Amber,
    };
    private static readonly TextStyle _teamNumbers = Look.Heading with { Size = 64, Weight = 900, Shadow = new(0, 3) };
    private static readonly Curve _growth = Curve.Ease(0, 1, GrowTime);

    private Image _place = null!;
    private Widget _content = null!;
    private Widget _scorePanels = null!;
    private Label _ownScore = null!;
    private Label _otherScore = null!;
    private Label _where = null!;
    private ScreenBar _bar = null!;
    private ScoreTable _table = null!;
    private Rect _from;
    /// <summary>
    /// Seconds since the animation began. It starts as finished, so without a call of GrowFrom the
    /// picture takes its full size and the scores are opaque.
    /// </summary>
    private float _grown = GrowTime;

    /// <summary>Shows a battle of the player.</summary>
    public void Setup(UserBattleInfo info)
    {
        if (App.UserProfile is not { } profile)
            return;
        var isTeams = info.PlayData.Mode.IsTeam;
        var players = OrderPlayers(info, profile.PublicId);
        // Stops at the end of the shorter list: surplus results get no row, and an empty list
        // leaves the rows untouched.
        for (var i = 0; i < players.Count && i < _table.Rows.Count; i++)
            ((BattleStatusPlayerHistory)_table.Rows[i]).Setup(players[i], isTeams, i);
        (_table.IsDivided, _table.IsByLife) = (isTeams, !info.PlayData.GetGameRulesInfo().CanRespawn);
        ShowTeams(info, profile.PublicId);
        (_bar.Title, _where.Text) = (TitleOf(info.PlayData), info.PlayData.Name);
        _place.Picture = info.PlayData.Thumbnail;
    }

    /// <summary>Animates the picture from the battle's row to the full screen, then shows the scores.</summary>
    public void GrowFrom(Widget row)
    {
        _from = Placement.Locate(row);
        _grown = 0;
        // Applies the starting rectangle at once. Otherwise the picture would keep its former size
        // until the next frame.
        Stretch();
    }

    /// <summary>Orders the results by team, the player's first, and by score. Empty places follow their team. Returns an empty list when
    /// the player isn't in the results.</summary>
    public static List<ResultInfo> OrderPlayers(UserBattleInfo info, UniqueId playerId)
    {
        var (players, isTeams) = (info.MatchResult.playersResults ?? [], info.PlayData.Mode.IsTeam);
        // The player's own result decides which team comes first and who is an ally, so there is
        // no order without it.
        if (players.Find(player => player.publicId == playerId)?.result is not { } own)
            return [];
        var results = players.ConvertAll(player => new ResultInfo(player)
        {
            isAlly = IsAlly(isTeams, own.team, player.result?.team ?? NoTeam, playerId, player.publicId),
            isHistoryOwner = player.publicId == playerId,
        });
        results.AddRange(
            (info.MatchResult.botsResults ?? []).Select(
                bot => new ResultInfo(bot) { isAlly = IsAlly(isTeams, own.team, bot.result?.team ?? NoTeam) }));
        // A player who has left and the bot that replaced him have one row: the owner's, or that of the better one.
        var rows = isTeams ? ScoreTable.NumTeamPlayers : ScoreTable.NumPlayers;
        // The owner is sorted to the front of his team before the cut, so a bad rank can't remove
        // him. With five places and six results, an owner ranked last stays and the fifth of the
        // others is dropped.
        results =
        [
            .. results.GroupBy(static result => result.result!.team).SelectMany(
                team => team.OrderByDescending(static result => result.isHistoryOwner)
                    .ThenBy(static result => result.result!.battlefieldRank).Take(rows)),
        ];
        if (results.Count < ScoreTable.NumPlayers)
        {
            if (isTeams)
            {
                AddEmptyResults(results, (int)GameTeam.A, results.Count(IsOf((int)GameTeam.A)), ScoreTable.NumTeamPlayers, 2);
                AddEmptyResults(results, (int)GameTeam.B, results.Count(IsOf((int)GameTeam.B)), ScoreTable.NumTeamPlayers, 2);
            }
            else
            {
                AddEmptyResults(results, NoTeam, results.Count(IsOf(NoTeam)), ScoreTable.NumPlayers, 1);
            }
        }
        // The own team gets the key -1 and so precedes the other: for a player of team 1 the keys
        // are -1 and 0. Sorting by rank again also moves the owner from the front of his team back
        // to his true place. Equal ranks keep their order, as this sort is stable.
        return [.. results.OrderBy(result => result.result!.team == own.team ? -1 : result.result.team)
            .ThenBy(static result => result.result!.battlefieldRank)];

        static Func<ResultInfo, bool> IsOf(int team) => result => result.result?.team == team;
    }

    /// <summary>Adds empty places up to the size of the team. They are sorted last.</summary>
    public static void AddEmptyResults(List<ResultInfo> results, int team, int playersInTeam, int playersPerTeam, int nOfTeams)
    {
        // The rank is one more than the number of all places, so two teams of five give 11, behind
        // the ranks 1 to 10. A full team gets no additions.
        for (var i = playersInTeam; i < playersPerTeam; i++)
            results.Add(new(team, (playersPerTeam * nOfTeams) + 1));
    }

    /// <summary>
    /// False for everyone in a battle without teams, even though the team numbers are then equal.
    /// </summary>
    public static bool IsAlly(bool isTeamBattle, int allyTeam, int team) => isTeamBattle && team == allyTeam;

    /// <summary>
    /// The player counts as his own ally even without teams, which the comparison of teams alone
    /// would deny. Bots use the shorter overload, as they have no id to compare.
    /// </summary>
    public static bool IsAlly(bool isTeamBattle, int allyTeam, int team, UniqueId playerId, UniqueId id) =>
        IsAlly(isTeamBattle, allyTeam, team) || playerId == id;

    protected override void Build()
    {
        // Setup casts the table's rows to the type created here, so both have to change together.
        _table = new ScoreTable(() => new BattleStatusPlayerHistory { PlayerSelected = UserProfileWindow.Open })
        {
            Anchor = Anchor.TopEdge, Margins = new(36, 24, 36, 0), Height = 470,
        };
        Children =
        [
            new Panel(new PanelStyle(Look.Night)) { Anchor = Anchor.Fill, Margins = new(-60), Alpha = 0.6f },
            _place = new Image { KeepsShape = false, StopsPointer = true },
            _content = new Widget
            {
                Anchor = Anchor.Fill, Children =
                [
                    new Panel(new PanelStyle(Look.Night.Fade(0.55f), Look.Night.Fade(0.8f))) { Anchor = Anchor.Fill, Margins = new(-60) },
                    _scorePanels = new Widget
                    {
                        Anchor = Anchor.Top, Position = new(0, -196), Children =
                        [
                            _ownScore = new Label(_teamNumbers with { Color = Look.Ally })
                            {
                                Pivot = new(1, 0.5f), Position = new(-34, 0), Wraps = false,
                            },
                            new Label(":", _teamNumbers with { Color = Look.Muted }) { Wraps = false },
                            _otherScore = new Label(_teamNumbers with { Color = Look.Enemy })
                            {
                                Pivot = new(0, 0.5f), Position = new(34, 0), Wraps = false,
                            },
                        ],
                    },
                    _where = new Label(Look.Caption with { Size = 21, Color = Look.Ink, Align = TextAlign.Centre })
                    {
                        Anchor = Anchor.Top, Position = new(0, -126), Wraps = false,
                    },
                    new Panel(_board) { Position = new(0, -130), Size = new(1240, 540), Children = [_table] },
                ],
            },
            _bar = new ScreenBar(this, ""),
        ];
    }

    protected override void OnFrame()
    {
        if (_grown >= GrowTime)
            return;
        _grown += Clock.UnscaledDelta;
        Stretch();
    }

    protected override void OnResized() => Stretch();

    private void ShowTeams(UserBattleInfo info, UniqueId playerId)
    {
        var own = info.MatchResult.playersResults?.Find(player => player.publicId == playerId)?.result;
        // The three conditions also guard the code after the return, which reads the own result
        // and the scores without further null checks.
        _scorePanels.Active = info.PlayData.Mode.IsTeam && info.MatchResult.teamsScores != null && own != null;
        if (!_scorePanels.Active)
            return;
        (_ownScore.Text, _otherScore.Text) = (ScoreOf(own!.team), ScoreOf(1 - own.team));

        // Scores are keyed by the team's number as text, written without regard to the user's
        // culture. A missing key gives 0. The caller finds the opponent with 1 - team, which works
        // only for the team numbers 0 and 1.
        string ScoreOf(int team) => $"{info.MatchResult.teamsScores!.GetValueOrDefault(team.ToString(CultureInfo.InvariantCulture))}";
    }

    private void Stretch()
    {
        // The last frame usually overshoots, for example 0.24 + 0.02 = 0.26 seconds. Using exactly
        // 1 from then on makes the picture end on its target.
        var part = _grown >= GrowTime ? 1 : _growth.At(_grown);
        var whole = Rect.Inset(-4);
        // Crops the picture to fill the screen.
        if (_place.Picture is { } picture)
            whole = Rect.Between(whole.Centre - Cover(whole.Size, picture), whole.Centre + Cover(whole.Size, picture));
        // Both corners move separately, so place and size change together. The position is
        // relative to the window's centre, hence the subtraction.
        var (min, max) = (Vector2.Lerp(_from.Min, whole.Min, part), Vector2.Lerp(_from.Max, whole.Max, part));
        (_place.Position, _place.Size, _content.Alpha) = (((min + max) / 2) - Rect.Centre, max - min, part);

        // Returns half the size of the scaled picture, to be laid off on both sides of the centre.
        // The larger ratio leaves no gap: for a room of 1600 by 900 and a picture of 400 by 300
        // the ratios are 4 and 3, the picture becomes 1600 by 1200, and the result is (800, 600).
        static Vector2 Cover(Vector2 room, Picture picture) =>
            new Vector2(picture.Width, picture.Height) * MathF.Max(room.X / picture.Width, room.Y / picture.Height) / 2;
    }

    /// <summary>A player's result, or an empty place.</summary>
    public sealed class ResultInfo
    {
        public readonly UniqueId publicId;
        public readonly UserBattleHistory.PlayerBattleHistoryInfo? result;

        /// <summary>True for the player whose history is shown.</summary>
        public bool isHistoryOwner;
        public bool isAlly;
        public readonly bool isEmptyResult;

        /// <summary>
        /// A missing result is replaced by a blank one, which lets the grouping and sorting read
        /// the result without a null check.
        /// </summary>
        public ResultInfo(UserBattleHistory.Result player) => (publicId, result) = (player.publicId, player.result ?? new());

        public ResultInfo(int team, int battlefieldRank) =>
            (isEmptyResult, result) = (true, new() { team = team, battlefieldRank = battlefieldRank });
    }
}
