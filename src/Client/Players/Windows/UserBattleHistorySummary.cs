/*
 * Shows one past battle as a row that is also a button. Setup stores the battle, finds the
 * player's own result in it and derives the texts, the colour of the outcome and the flag for a
 * lost battle. Paint later draws the map's picture from the stored battle and darkens it by that
 * flag. A click hands the stored battle to EventItemClicked, so the subscriber decides what
 * happens next.
 */
using System.Globalization;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;
using Duskroll.Players.Records;
using Duskroll.Ui.Widgets;

namespace Duskroll.Players.Windows;

/// <summary>A past battle in the list: map, date and result, with the map's picture on the left.</summary>
public sealed class UserBattleHistorySummary : Button
{
    public const float RowHeight = 160;

    private const float PictureWidth = 540;
    private const float FadeWidth = 250;

    private static readonly ButtonStyle _style = new(new(Look.Night) { Cut = Look.Cut }, Look.Ink);
    private static readonly PanelStyle _frame = new(Color.Clear) { Cut = Look.Cut, Border = 2, BorderColor = Look.Line };
    private static readonly Picture _fade = new("dusk/fade") { PointsAhead = true };

    private readonly Label _mode = new(Look.Heading with { Size = 44 })
    {
        Anchor = Anchor.Left, Position = new(560, 24), Size = new(560, 56), Wraps = false,
    };
    private readonly Label _date = new(Look.Note with { Size = 25 })
    {
        Anchor = Anchor.Left, Position = new(562, -30), Size = new(620, 36), Wraps = false,
    };
    private readonly Label _result = new(Look.Title with { Size = 60, Weight = 900 })
    {
        Anchor = Anchor.Right, Position = new(-330, 0), Size = new(420, 80), Align = Anchor.Right, Wraps = false,
    };
    private readonly Label _score = new(Look.Value with { Size = 44 })
    {
        Anchor = Anchor.Right, Position = new(-84, 20), Size = new(180, 56), Align = Anchor.Right, Wraps = false,
    };
    private UserBattleInfo? _info;
    private bool _isLost;

    public UserBattleHistorySummary() : base(_style)
    {
        Children =
        [
            _mode, _date, _result, _score,
            new Label(Texts.Score, Look.Small with { Size = 21 })
            {
                Anchor = Anchor.Right, Position = new(-84, -23), Size = new(180, 30), Align = Anchor.Right, Wraps = false,
            },
            new Image(Ui.Icons.Get("next"))
            {
                Anchor = Anchor.Right, Position = new(-22, 0), Size = new(44), Color = Look.Muted, StopsPointer = false,
            },
        ];
        Clicked = ItemClicked;
    }

    public Action<UserBattleInfo>? EventItemClicked { get; set; }

    /// <summary>Title of the battle's cup, otherwise of its mode.</summary>
    public static string TitleOf(PlayData play) => (play.Mode.Tournament as ITitled ?? play.Mode).Title;

    public void Setup(UserBattleInfo info)
    {
        // Stored before the own result is looked up. When that is missing, the row still paints
        // the picture and passes on clicks, while its texts stay as they were.
        _info = info;
        var id = App.UserProfile?.PublicId ?? default;
        if (info.MatchResult.playersResults?.Find(player => player.publicId == id)?.result is not { } own)
        {
            Log.Warning($"Player {id} battle history should have his own entry!");
            return;
        }
        var when = info.MatchEndDate.ToWallClock();
        (_mode.Text, _score.Text) = (TitleOf(info.PlayData), $"{own.battleHistoryScore}");
        _date.Text =
            $"{info.PlayData.Name} · {when.ToString("d", CultureInfo.CurrentCulture)} {when.ToString("t", CultureInfo.CurrentCulture)}";
        var outcome = GetOutcome(info, own);
        // Comparing null with 0 gives false, so a battle without teams doesn't count as lost. In
        // the choice of colour below, null falls to the last case and looks like a draw.
        _isLost = outcome < 0;
        _result.Text = outcome switch
        {
            null => Texts.Place.GetLocalized($"{own.battlefieldRank}"),
            > 0 => Texts.Victory,
            < 0 => Texts.Defeat,
            _ => Texts.Draw,
        };
        _result.Color = outcome switch { > 0 => Look.Gold, < 0 => Look.Muted, _ => Look.Ink };
        Repaint();
    }

    public void ItemClicked()
    {
        if (_info != null)
            EventItemClicked.Raise(_info);
    }

    protected override void Paint(Painter painter)
    {
        base.Paint(painter);
        if (_info?.PlayData.Thumbnail is { } picture)
        {
            var (area, cut) = (Rect, Look.Cut);
            var place = area with { Width = PictureWidth };
            // Crops the picture to the middle.
            var height = place.Width * picture.Height / picture.Width;
            // The five points outline a rectangle with one corner cut off, matching the cut of the
            // row's panel. The rectangle after them places the whole picture, of which only the
            // part inside the outline is wanted.
            painter.PictureIn(
                [
                    new(place.X, place.Top), new(place.Right, place.Top), new(place.Right, place.Y), new(place.X + cut, place.Y),
                    new(place.X, place.Y + cut),
                ],
                new(place.X, place.Centre.Y - (height / 2), place.Width, height), picture,
                _isLost ? new(0.42f, 0.42f, 0.46f) : new(0.86f, 0.86f, 0.86f));
            // Covers the last 250 of the picture's 540 units, so the fade begins 290 units from
            // the row's left edge.
            painter.Picture(new(place.Right - FadeWidth, place.Y, FadeWidth, place.Height), _fade, Color.White);
        }
        // Drawn last, as the picture would otherwise cover the border.
        painter.Panel(Rect, _frame);
    }

    /// <summary>Result of the player's team: 1 won, -1 lost, 0 a draw. Null without teams.</summary>
    private static int? GetOutcome(UserBattleInfo info, UserBattleHistory.PlayerBattleHistoryInfo own)
    {
        if (!info.PlayData.Mode.IsTeam || info.MatchResult.teamsScores is not { } scores)
            return null;
        // For a score of 3 to 1, a player of team 0 gets 1 and a player of team 1 gets -1.
        // Subtracting from 1 swaps the two team numbers.
        return ScoreOf(own.team).CompareTo(ScoreOf(1 - own.team));

        // A team without an entry counts as 0, so two missing entries make a draw.
        int ScoreOf(int team) => scores.GetValueOrDefault(team.ToString(CultureInfo.InvariantCulture));
    }

    /// <summary>A battle in the list.</summary>
    public sealed record UserBattleInfo(UserBattleHistory.MatchResult MatchResult, PlayData PlayData, DateTime MatchEndDate);
}
