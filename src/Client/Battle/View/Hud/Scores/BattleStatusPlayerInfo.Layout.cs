/*
 * Builds a scoreboard row and the matching column headings. Build creates the widgets behind the
 * row's properties, and IsSmall then switches between the full row and a low one. Headings and
 * rows both place their numbers through MakeNumber, which keeps the columns aligned.
 */
using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;
using Duskroll.Ui;

namespace Duskroll.Battle.View.Hud.Scores;

public partial class BattleStatusPlayerInfo
{
    public const float RowHeight = 50;

    private const float SmallHeight = 30;
    /// <summary>
    /// Distance between number columns. The name's margin and the place of the revenge icon are
    /// derived from it too.
    /// </summary>
    private const float NumberWidth = 136;
    /// <summary>
    /// Room that the name leaves for the score in a small row.
    /// </summary>
    private const float SmallNumberWidth = 70;

    private static readonly TextStyle _letters = Look.Strong with { Size = 25 };
    private static readonly TextStyle _smallLetters = Look.Strong with { Size = 20 };
    private static readonly PanelStyle _self = new(Look.Ally.Fade(0.3f), Look.Ally.Fade(0.16f));
    private static readonly PanelStyle _enemy = new(Look.Enemy.Fade(0.34f), Look.Enemy.Fade(0.18f));

    private Panel _background = null!;
    /// <summary>
    /// Groups arrow, flag and both rank and skill images, so that IsSmall hides them without
    /// touching their own Active states.
    /// </summary>
    private Widget _badges = null!;
    /// <summary>
    /// Groups revenge icon, kills and deaths for the same purpose.
    /// </summary>
    private Widget _record = null!;

    /// <summary>Creates the column headings.</summary>
    public static Widget MakeHead() => new()
    {
        Height = 34,
        Children =
        [
            MakeNumber(2, Texts.ScoreColumn, Look.Caption), MakeNumber(1, Texts.KillsColumn, Look.Caption),
            MakeNumber(0, Texts.DeathsColumn, Look.Caption),
        ],
    };

    protected override void Build()
    {
        Height = RowHeight;
        Children =
        [
            _background = new Panel(_self) { Anchor = Anchor.Fill, StopsPointer = false, Active = false },
            TeamSideBar = new Image { Anchor = Anchor.LeftEdge, Width = 7, StopsPointer = false },
            RankText = new Label(_letters with { Color = Look.Muted })
            {
                Anchor = Anchor.Left, Position = new(18, 0), Width = 34, Align = Anchor.Right,
            },
            _badges = new Widget
            {
                Anchor = Anchor.LeftEdge, Children =
                [
                    ArrowImage = new Image(Icons.Get("arrow-down"))
                    {
                        Anchor = Anchor.Left, Position = new(60, 0), Size = new(20), StopsPointer = false, Active = false,
                    },
                    FlagImage = new Image { Anchor = Anchor.Left, Position = new(92, 0), Size = new(42, 28), StopsPointer = false },
                    RankImage = new Image { Anchor = Anchor.Left, Position = new(144, 0), Size = new(40), StopsPointer = false },
                    SkillImage = new Image { Anchor = Anchor.Left, Position = new(194, 0), Size = new(38), StopsPointer = false },
                ],
            },
            NameText = new Label { Anchor = Anchor.Fill, Wraps = false },
            ScoreText = MakeNumber(2, "", _letters),
            _record = new Widget
            {
                Anchor = Anchor.RightEdge, Children =
                [
                    Revenge = new Image(Icons.Get("revenge"))
                    {
                        Anchor = Anchor.Right, Position = new(-(3 * NumberWidth) - 20, 0), Size = new(36), StopsPointer = false,
                        Active = false,
                    },
                    KillsText = MakeNumber(1, "", _letters),
                    DeathsText = MakeNumber(0, "", _letters),
                ],
            },
        ];
        // Needed even for full rows: the setter supplies the name's style and margins, which the
        // initializers above leave out.
        IsSmall = false;
    }

    /// <summary>Whether only place, name and score are shown.</summary>
    public bool IsSmall
    {
        set
        {
            Height = value ? SmallHeight : RowHeight;
            _badges.Active = _record.Active = !value;
            RankText.Style = NameText.Style = ScoreText.Style = value ? _smallLetters : _letters;
            // Follows the style, so the right alignment holds whatever the style brings.
            RankText.Align = ScoreText.Align = Anchor.Right;
            // In a full row the name starts at 244, past the skill image that ends at 194 + 38 =
            // 232, and stops 3 * 136 + 70 = 478 from the right, clear of the revenge icon. In a
            // small row it leaves 64 for the place and 86 for the score.
            NameText.Margins = value ? new(64, 0, SmallNumberWidth + 16, 0) : new(244, 0, (3 * NumberWidth) + 70, 0);
            // The full position is -292, the same as MakeNumber gives column 2; a small row has no
            // columns to its right.
            ScoreText.Position = new(value ? -14 : -20 - (2 * NumberWidth), 0);
        }
    }

    /// <summary>
    /// Columns count from the right: 0, 1 and 2 lie at -20, -156 and -292. Labels are 10 narrower
    /// than the column, which leaves a gap.
    /// </summary>
    private static Label MakeNumber(int column, string text, TextStyle style) => new(text, style)
    {
        Anchor = Anchor.Right, Position = new(-20 - (column * NumberWidth), 0), Width = NumberWidth - 10, Align = Anchor.Right,
    };
}
