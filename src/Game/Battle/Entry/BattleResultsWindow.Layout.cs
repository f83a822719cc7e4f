/*
 * Builds the widgets of the results window once and keeps those that change later in fields. Build
 * starts each number at "0"; Show then fills them from the battle's stats and the reward. Cell and
 * Gain wrap a label made by the caller, so the field and the tree refer to the same object.
 */
using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;
using Duskroll.Ui;

namespace Duskroll.Battle.Entry;

public sealed partial class BattleResultsWindow
{
    /// <summary>
    /// The amber and gold numbers are copies of this style made by "with", so a change of size here
    /// reaches them too.
    /// </summary>
    private static readonly TextStyle _numbers = Look.Heading with { Size = 38 };

    /// <summary>
    /// These fields are null until Build has run, so nothing may write to them before that.
    /// </summary>
    private Label _score = null!;
    private Label _kills = null!;
    private Label _deaths = null!;
    private Label _damage = null!;
    /// <summary>
    /// Accuracy and distance are set as finished text with their units, whereas score, kills,
    /// deaths and damage count up as whole numbers.
    /// </summary>
    private Label _accuracy = null!;
    private Label _distance = null!;
    private Label _silver = null!;
    private Label _techPoints = null!;
    private Label _gold = null!;
    private Label _premiumSilver = null!;
    /// <summary>
    /// The whole row is kept, not just its amount, because Show switches it off for VIPs and when
    /// there is no premium silver to promise.
    /// </summary>
    private Widget _premium = null!;
    /// <summary>
    /// Both notes start inactive and are switched on by LeveledUp and RankedUp.
    /// </summary>
    private Widget _levelUp = null!;
    private Widget _rankUp = null!;

    protected override void Build()
    {
        CoversGround = true;
        Active = false;
        Children =
        [
            new Panel(Look.Window)
            {
                // The grid depends on this width: 1120 less margins of 50 on both sides leaves
                // 1020, and three cells of 326 with two gaps of 20 take 1018. Its height of 250 is
                // just two rows of 116 and a gap of 18.
                Size = new(1120, 760),
                Children =
                [
                    new Heading(Texts.Result),
                    new HorizontalLayout
                    {
                        Anchor = Anchor.TopRight, Position = new(-36, -26), Spacing = 24, Children =
                        [
                            _levelUp = new Label(Texts.LevelUp, Look.Strong with { Color = Look.Amber }) { Active = false },
                            _rankUp = new Label(Texts.RankUp, Look.Strong with { Color = Look.Amber }) { Active = false },
                        ],
                    },
                    new GridLayout
                    {
                        Anchor = Anchor.TopEdge, Margins = new(50, 130, 50, 0), Height = 250, CellSize = new(326, 116), Spacing = new(20, 18), Columns = 3, Children =
                        [
                            Cell(Texts.Damage, _damage = new Label("0", _numbers with { Color = Look.Amber })), Cell(Texts.Kills, _kills = new Label("0", _numbers)),
                            Cell(Texts.Deaths, _deaths = new Label("0", _numbers)), Cell(Texts.Score, _score = new Label("0", _numbers)),
                            Cell(Texts.Accuracy, _accuracy = new Label("0", _numbers)), Cell(Texts.Distance, _distance = new Label("0", _numbers)),
                        ],
                    },
                    new Label(Texts.Rewards, Look.Caption) { Anchor = Anchor.TopLeft, Position = new(52, -408) },
                    new HorizontalLayout
                    {
                        Anchor = Anchor.TopEdge, Margins = new(50, 446, 50, 0), Height = 70, Spacing = 54, Stretch = false, Align = Anchor.Left, Children =
                        [
                            Gain("silver", _silver = new Label("0", _numbers)), Gain("tech-points", _techPoints = new Label("0", _numbers)),
                            Gain("gold", _gold = new Label("0", _numbers with { Color = Look.Gold })),
                        ],
                    },
                    _premium = new HorizontalLayout
                    {
                        Anchor = Anchor.TopLeft, Position = new(52, -530), Spacing = 12, Stretch = false, Align = Anchor.Left, Children =
                        [
                            new Label(Texts.WithVip, Look.Note), new Image(Icons.Get("silver")) { Size = new(34), StopsPointer = false },
                            _premiumSilver = new Label(Look.Strong with { Color = Look.Gold }),
                        ],
                    },
                    new Button(Texts.Continue, Look.Main) { Anchor = Anchor.Bottom, Position = new(0, 36), Size = new(420, 96), TakesEnter = true, Clicked = () => Continue?.Invoke() },
                ],
            },
        ];
    }

    /// <summary>
    /// Places the caller's label at the bottom left, under the title, so any anchor or position set
    /// on it before is overwritten.
    /// </summary>
    private static Panel Cell(string title, Label value)
    {
        (value.Anchor, value.Position) = (Anchor.BottomLeft, new(22, 8));
        return new Panel(Look.Row) { Children = [new Label(title, Look.Caption) { Anchor = Anchor.TopLeft, Position = new(22, -14) }, value] };
    }

    /// <summary>
    /// The label's parent must remain this row: Show reaches it through _gold to hide the icon
    /// together with the amount when no gold was earned.
    /// </summary>
    private static HorizontalLayout Gain(string icon, Label value) => new()
    {
        Spacing = 12, Stretch = false, Align = Anchor.Left, Children = [new Image(Icons.Get(icon)) { Size = new(52), StopsPointer = false }, value],
    };
}
