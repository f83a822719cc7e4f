/*
 * Builds the widget tree of the battle HUD. Build puts the pieces together from the Make methods
 * and keeps references to what changes later: ShowScore, ShowEnergy and ShowPing write to the
 * labels and the gauge, and AddTag hangs its tags in _tags. MakeScore and MakeEnergy fill such
 * fields and so belong to the instance; the other Make methods are static, and nothing here keeps
 * hold of what they return. Build must have run before those Show methods or AddTag are called, as
 * the fields are null until then.
 */
using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;
using Duskroll.Ui;

namespace Duskroll.Battle.View;

public sealed partial class GameHud
{
    /// <summary>
    /// Both score labels change only the colour; the clock between them is slightly larger and less
    /// bold.
    /// </summary>
    private static readonly TextStyle _score = Look.Heading with { Size = 44, Weight = 900, Tabular = false };
    /// <summary>
    /// Shared by the three labels of a news line; only the names replace its colour.
    /// </summary>
    private static readonly TextStyle _feedText = Look.Strong with { Size = 22 };

    /// <summary>
    /// Fills the HUD and gathers the floating tags under one child, apart from the fixed controls.
    /// </summary>
    private Widget _tags = null!;
    private Label _ownScore = null!;
    private Label _enemyScore = null!;
    private Label _time = null!;
    private Label _ping = null!;
    private Gauge _energy = null!;
    private Label _energyText = null!;

    public Sight Sight { get; private set; } = null!;

    protected override void Build()
    {
        // The HUD must fill its parent, because the children are anchored to its edges and
        // corners.
        Anchor = Anchor.Fill;
        // Positions are offsets from the anchor, x to the right and y upwards. The map's (28, -28)
        // therefore leads inwards from the top left, and the stick's (80, 70) inwards from the
        // bottom left.
        Children =
        [
            _tags = new Widget { Anchor = Anchor.Fill },
            Sight = new Sight { Position = new(0, 70) },
            MakeScore(),
            _ping = new Label(Look.Strong with { Size = 20, Color = Look.Good }) { Anchor = Anchor.Top, Pivot = new(0, 1), Position = new(280, -14) },
            MakeMap(),
            new VerticalLayout
            {
                Anchor = Anchor.TopRight, Position = new(-30, -110), Spacing = 8, Children =
                [
                    MakeNews("Mara", Look.Ally, "Vex", Look.Enemy),
                    MakeNews("Rook_17", Look.Enemy, "Ilan", Look.Ally),
                ],
            },
            new VerticalLayout
            {
                Anchor = Anchor.TopRight, Position = new(-30, -330), Spacing = 16, Children =
                [
                    MakeCard("shield", "Shield", Texts.Ready, ready: true),
                    MakeCard("airstrike", "Airstrike", "12 s", ready: false),
                ],
            },
            MakeEnergy(),
            new HorizontalLayout
            {
                Anchor = Anchor.BottomRight, Position = new(-378, 60), Spacing = 12, Children =
                [
                    MakeAmmo(Look.Amber, "∞", chosen: true),
                    MakeAmmo(Look.Bad, "x6", chosen: false),
                ],
            },
            MakeStick(),
            MakeTrigger(),
        ];
    }

    /// <summary>
    /// Own score and enemy score stand 170 to the left and right of the clock, so a wider clock
    /// text takes room from both.
    /// </summary>
    private Image MakeScore() => new(Icons.Get("score-plate"))
    {
        Anchor = Anchor.Top,
        Size = new(520, 76),
        Children =
        [
            _ownScore = new Label(_score with { Color = Look.Ally }) { Position = new(-170, 2) },
            _time = new Label(_score with { Size = 46, Weight = 800 }) { Position = new(0, 2) },
            _enemyScore = new Label(_score with { Color = Look.Enemy }) { Position = new(170, 2) },
        ],
    };

    /// <summary>
    /// The inner panel of 232 leaves a margin of 14 on each side of the 260 plate. Houses and dots
    /// are placed from its middle, where the player's arrow is, so their coordinates have to stay
    /// within 116 either way, less half their own size.
    /// </summary>
    private static Panel MakeMap() => new(Look.BattlePlate with { BorderColor = Look.Ink.Fade(0.25f) })
    {
        Anchor = Anchor.TopLeft,
        Position = new(28, -28),
        Size = new(260, 260),
        Children =
        [
            new Panel(new PanelStyle(new Color(0x6D6A45, 0.8f))) { Size = new(232, 232), Children =
            [
                MakeHouse(-70, 55, 40, 30), MakeHouse(48, 70, 56, 40), MakeHouse(-5, -53, 70, 26),
                new Image(Icons.Get("player-arrow")) { Size = new(20, 22) },
                MakeDot(-46, -10, Look.Ally), MakeDot(-70, -70, Look.Ally), MakeDot(66, 20, Look.Enemy), MakeDot(50, -80, Look.Enemy),
            ]},
        ],
    };

    /// <summary>
    /// The position is the middle of the house: (48, 70) with a size of 56 by 40 covers 20 to 76
    /// across and 50 to 90 upwards.
    /// </summary>
    private static Panel MakeHouse(float x, float y, float width, float height) =>
        new(new PanelStyle(new Color(0x3C3128))) { Position = new(x, y), Size = new(width, height) };

    /// <summary>
    /// Uses the same coordinates as MakeHouse; only the colour tells the sides apart.
    /// </summary>
    private static Image MakeDot(float x, float y, Color color) => new(Icons.Get("dot")) { Position = new(x, y), Size = new(14, 14), Color = color };

    /// <summary>
    /// Names are shown literally, without markup, so that characters in a name can't change the
    /// text's look. The three labels start at fixed offsets rather than after one another: the
    /// winner's name has 134 units before the middle text begins.
    /// </summary>
    private static Panel MakeNews(string winner, Color winnerColor, string loser, Color loserColor) => new(new PanelStyle(Look.Night.Fade(0.6f)) { Radius = 4 })
    {
        Size = new(390, 40),
        Children =
        [
            new Label(winner, _feedText with { Color = winnerColor }) { Anchor = Anchor.Left, Position = new(16, 0), HasMarkup = false },
            new Label(Texts.Destroyed, _feedText) { Anchor = Anchor.Left, Position = new(150, 0) },
            new Label(loser, _feedText with { Color = loserColor }) { Anchor = Anchor.Left, Position = new(280, 0), HasMarkup = false },
        ],
    };

    /// <summary>
    /// The flag changes only the border, 3 wide in the ally colour or 2 wide in the line colour.
    /// The state text is a separate argument, so the caller has to keep the two in agreement.
    /// </summary>
    private static Button MakeCard(string icon, string name, string state, bool ready) =>
        new(new ButtonStyle(Look.BattlePlate with { Cut = 14, Border = ready ? 3 : 2, BorderColor = ready ? Look.Ally : Look.Line }, Look.Ink))
        {
            // The icon spans 20 to 80 from the left, which leaves 18 before the texts at 98. It
            // doesn't stop the pointer, so a press on it still reaches the button.
            Size = new(250, 96),
            Children =
            [
                new Image(Icons.Get(icon)) { Anchor = Anchor.Left, Position = new(20, 0), Size = new(60, 72), StopsPointer = false },
                new Label(name, Look.Value with { Size = 22 }) { Anchor = Anchor.Left, Position = new(98, 15) },
                new Label(state, Look.Small) { Anchor = Anchor.Left, Position = new(98, -16) },
            ],
        };

    /// <summary>
    /// The gauge leaves 12 on each side of the plate. ShowEnergy sets its fill as a fraction and
    /// the text as numbers; the colour is set only here.
    /// </summary>
    private Panel MakeEnergy() => new(Look.BattlePlate with { Cut = 14 })
    {
        Anchor = Anchor.Bottom,
        Position = new(0, 44),
        Size = new(600, 56),
        Children =
        [
            _energy = new Gauge { Size = new(576, 32), Color = Look.Good },
            _energyText = new Label(Look.Value with { Size = 24, Weight = 800, Color = Color.White }),
        ],
    };

    /// <summary>
    /// The colour tints the shell, while being chosen shows only in a thicker amber border. The
    /// amount is a text, so it can also be the infinity sign.
    /// </summary>
    private static Button MakeAmmo(Color color, string left, bool chosen) =>
        new(new ButtonStyle(Look.BattlePlate with { Cut = 12, Border = chosen ? 4 : 2, BorderColor = chosen ? Look.Amber : Look.Line }, Look.Ink))
        {
            Size = new(120, 120),
            Children =
            [
                new Image(Icons.Get("shell")) { Anchor = Anchor.Fill, Color = color, StopsPointer = false },
                new Label(left, Look.Value with { Size = 22, Weight = 800, Color = Color.White }) { Anchor = Anchor.BottomRight, Position = new(-12, 4) },
            ],
        };

    /// <summary>
    /// A radius of half the size makes a circle: 150 for 300, and 62 for the knob of 124. Change
    /// them together. The knob sits about 47 off the middle, within the 88 it can move before
    /// crossing the rim.
    /// </summary>
    private static Panel MakeStick() => new(new PanelStyle(Look.Night.Fade(0.4f)) { Radius = 150, Border = 3, BorderColor = Look.Ink.Fade(0.3f) })
    {
        Anchor = Anchor.BottomLeft,
        Position = new(80, 70),
        Size = new(300, 300),
        Children = [new Panel(new PanelStyle(Look.Ink.Fade(0.55f)) { Radius = 62 }) { Position = new(24, 40), Size = new(124, 124) }],
    };

    /// <summary>
    /// Three layers make the button: a round plate, a ring and the shell. The ring's clear fill
    /// leaves just its border of 10 visible, and its radius of 101 puts it 9 inside the plate's
    /// edge. Ring and shell let the pointer through to the button.
    /// </summary>
    private static Button MakeTrigger() => new(new ButtonStyle(new PanelStyle(Look.Night.Fade(0.55f)) { Radius = 110 }, Look.Ink))
    {
        Anchor = Anchor.BottomRight,
        Position = new(-50, 70),
        Size = new(220, 220),
        Children =
        [
            new Panel(new PanelStyle(Color.Clear) { Radius = 101, Border = 10, BorderColor = Look.Amber }) { Size = new(202, 202), StopsPointer = false },
            new Image(Icons.Get("shell")) { Size = new(170, 170), Color = Look.Amber, StopsPointer = false },
        ],
    };
}
