/*
 * Shows one node of a tech tree as a button. The constructor fixes one of two layouts, a wide card
 * with its effects for a leaf or a square picture with text beneath it for a step. TechTreeBoard
 * creates and places the cells, and reads CurrentState to colour the lines between them.
 * UpdateState derives that state from a tank and adapts style, mark, price and countdown, so it
 * has to be called again whenever the tank's progress changes. Painting adds the border, the
 * selection frame and a fading flash.
 */
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;
using Duskroll.Shop;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Garage.Windows;

/// <summary>Node of the tech tree: a step with its picture, or a skill at the end of a branch.</summary>
public sealed class TechTreeCell : Button
{
    public const float StepSize = 108;
    public const float SkillWidth = 406;

    private const float FlashTime = 0.5f;

    private static readonly Color _steel = new(0x4A5B67);
    private static readonly ButtonStyle _closed = new(
        new(new(0x1C242B), new(0x161D23)) { Cut = 14, Border = 2, BorderColor = Look.Line }, Look.Muted);
    private static readonly ButtonStyle _open = new(
        new(Look.Raised, Look.Steel) { Cut = 14, Border = 3, BorderColor = Look.Ink }, Look.Ink);
    private static readonly ButtonStyle _done = new(
        new(Look.Raised, Look.Steel) { Cut = 14, Border = 3, BorderColor = Look.Amber }, Look.Ink);
    /// <summary>
    /// Clear inside, so that only the border covers what lies beneath.
    /// </summary>
    private static readonly PanelStyle _frame = new(Color.Clear) { Cut = 18, Border = 4, BorderColor = Look.Amber };
    /// <summary>
    /// The colour given here is white because PaintOver passes the actual one, taken from the
    /// current style, with each call.
    /// </summary>
    private static readonly PanelStyle _edge = new(Color.Clear) { Cut = 14, Border = 3, BorderColor = Color.White };
    private static readonly PanelStyle _light = new(Color.White) { Cut = 14 };

    private readonly Image _picture;
    private readonly Label _title;
    private readonly Label _effect;
    private readonly Label _state;
    private readonly Image _mark;
    private readonly Amount _price;
    private readonly Countdown _left;
    /// <summary>
    /// Strength of the flash, from 1 down to 0; at zero or below nothing is drawn.
    /// </summary>
    private float _flash;

    public TechTreeCell(TankData.TechTree.Node techNode) : base(_closed)
    {
        TechNode = techNode;
        var isSkill = techNode.IsLeaf;
        // Outline for text on the scene, whose ground can be white with snow.
        var outline = isSkill ? 0 : 2;
        (Anchor, Pivot) = (Anchor.TopLeft, new(0, 0.5f));
        // The pivot lies at the middle of the left edge, so the board can use the centre of a row
        // as the position. The height of a skill is provisional: the board sets it to the row's
        // height less 14, at most 156, so 4 rows in 600 give 136.
        Size = isSkill ? new(SkillWidth, 150) : new(StepSize);
        Children =
        [
            _picture = new Image(techNode.Skill?.ThumbnailTransparent ?? techNode.Type?.Thumbnail)
            {
                Anchor = isSkill ? Anchor.Left : Anchor.Fill, Position = new(isSkill ? 16 : 0, 0), Size = isSkill ? new(104) : default,
                StopsPointer = false,
            },
            _title = new Label(
                TechTreeUtils.GetTitle(techNode),
                Look.Strong with { Size = isSkill ? 25 : 20, Weight = 700, Outline = outline, OutlineColor = Look.Night })
                {
                    Wraps = false,
                },
            _effect = new Label(Look.Small with { Size = 18, LineHeight = 1.05f })
            {
                // The left margin of 134 clears the skill's picture, which ends at 16 + 104 = 120.
                Active = isSkill, Anchor = Anchor.Fill, Margins = new(134, 44, 16, 14), Align = Anchor.TopLeft,
            },
            _state = new Label(Look.Strong with { Size = 18, Weight = 700, Color = Look.Amber })
            {
                Anchor = Anchor.TopRight, Position = new(-16, -12), Wraps = false,
            },
            _mark = new Image(Icons.Get("lock")) { Anchor = Anchor.TopRight, Position = new(-4, -4), Size = new(36), StopsPointer = false },
            _price = new Amount(Icons.Get("tech-points"), size: 20) { Spacing = 0, Outline = outline },
            _left = new Countdown(Look.Strong with { Size = 19, Color = Look.Ally, Outline = outline, OutlineColor = Look.Night })
            {
                Wraps = false,
            },
        ];
        // State, mark, price and countdown share the top right corner of a skill, and price and
        // countdown share a place below a step. They don't collide because UpdateState shows each
        // of them for different states.
        if (isSkill)
        {
            (_title.Anchor, _title.Margins, _title.Height) = (Anchor.TopEdge, new(136, 10, 90, 0), 34);
            (_price.Anchor, _price.Position) = (Anchor.TopRight, new(-14, -8));
            (_left.Anchor, _left.Position) = (Anchor.TopRight, new(-16, -12));
            // A leaf must have a skill, as its description is read here without a check for null.
            _effect.Text = string.Join('\n', techNode.Skill!.DescriptionBullets);
        }
        else
        {
            (_title.Anchor, _title.Pivot, _title.Position, _title.Size, _title.Align) =
                (Anchor.Bottom, new(0.5f, 1), new(0, -4), new(190, 28), Anchor.Centre);
            (_price.Anchor, _price.Pivot, _price.Position) = (Anchor.Bottom, new(0.5f, 1), new(-4, -32));
            (_left.Anchor, _left.Pivot, _left.Position) = (Anchor.Bottom, new(0.5f, 1), new(0, -34));
        }
    }

    public TankData.TechTree.Node TechNode { get; }

    public TechTreeUtils.NodeState CurrentState { get; private set; }

    /// <summary>
    /// Set by the board for the selected node alone, not for the other nodes on its path.
    /// </summary>
    public bool IsChosen { get; set => SetPainted(ref field, value); }

    public void UpdateState(TankData.Item tank)
    {
        var state = CurrentState = TechTreeUtils.GetState(tank, TechNode);
        var isBlocked = state == TechTreeUtils.NodeState.Blocked;
        // States that are neither blocked, done nor equipped use the open style, so a step in
        // progress or ready to claim looks like an available one apart from its mark, price and
        // countdown.
        Style = isBlocked ? _closed : state is TechTreeUtils.NodeState.Done or TechTreeUtils.NodeState.Equipped ? _done : _open;
        (_picture.Grey, _picture.Alpha) = (isBlocked, isBlocked ? 0.45f : 1);
        _title.Color = isBlocked ? Look.Muted : Look.Ink;
        _state.Text = state == TechTreeUtils.NodeState.Equipped ? Texts.InUse : "";
        // One image serves two states: a lock when blocked and a tick when ready to claim.
        _mark.Active = isBlocked || state == TechTreeUtils.NodeState.ReadyToClaim;
        (_mark.Picture, _mark.Color) = (Icons.Get(isBlocked ? "lock" : "tick"), isBlocked ? _steel : Look.Good);
        _price.Active = state == TechTreeUtils.NodeState.Available;
        // Set in every state, though it is visible only while the node is available.
        _price.Text = $"{App.Store.GetPrice(tank.GetBuyableTechTreeUpgrade(TechNode)).Value:N0}";
        // Null in the other states, or if no order is found, which clears a countdown left from an
        // earlier update.
        _left.Until = state == TechTreeUtils.NodeState.InProgress ? TechTreeUtils.GetOrder(TechNode)?.DeliverTime : null;
    }

    /// <summary>Flashes the cell to attract attention.</summary>
    public void Flash() => _flash = 1;

    protected override void OnFrame()
    {
        base.OnFrame();
        if (_flash <= 0)
            return;
        // Unscaled time makes the flash last half a second whatever the game's speed. The frame
        // that brings the value to zero or below still repaints, which removes the last trace of
        // light.
        _flash -= Clock.UnscaledDelta / FlashTime;
        Repaint();
    }

    protected override void PaintOver(Painter painter)
    {
        // Frames are drawn over the picture, which fills the cell.
        painter.Panel(Rect, _edge, Style.Panel.BorderColor);
        // The negative inset widens the frame by 5 on each side, so it surrounds the cell's own
        // border.
        if (IsChosen)
            painter.Panel(Rect.Inset(-5), _frame);
        // The opacity falls with the flash, from 0.6 at the start to 0.3 halfway.
        if (_flash > 0)
            painter.Panel(Rect, _light, Look.AmberLight.Fade(0.6f * _flash));
        base.PaintOver(painter);
    }
}
