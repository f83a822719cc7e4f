/*
 * Shows one card of the tower game and animates its lifting and turning. Deal loads the content
 * and shows the back; after that either TurnOver runs the Turn routine, which swaps in the front
 * halfway, or LieOpen shows the front at once. OnFrame raises the card while it is pointed at or
 * waiting for an answer. The text "?" doubles as the sign that the back is showing: OnFrame and
 * Turn both test it, so the front must never use that text.
 */
using System.Collections;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;
using Duskroll.Engine.Text;
using Duskroll.Players.Records;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Events.Tower.Windows;

/// <summary>A card of the fortune tower, face down until it is turned.</summary>
public sealed class TowerCard : Button
{
    public const float CardWidth = 176;
    public const float CardHeight = 268;

    private const float TurnTime = 0.35f;
    private const float Lift = 28;
    /// <summary>
    /// Units per second, so the full lift of 28 takes about 0.12 s.
    /// </summary>
    private const float LiftSpeed = 240;

    private static readonly ButtonStyle _back = new(Look.Plate with { Shadow = 18 }, Look.Muted);
    private static readonly ButtonStyle _pointed = new(Look.ChosenPlate, Look.AmberLight);
    private static readonly ButtonStyle _safe = new(Look.GoodPlate with { Shadow = 18 }, Look.Good);
    private static readonly ButtonStyle _top = new(Look.GoldPlate with { Shadow = 18 }, Look.Gold);
    private static readonly ButtonStyle _won = new(Look.GoodPlate, Look.Ink);
    private static readonly ButtonStyle _mined = new(
        new(new(0x55201F), new(0x2A1214)) { Cut = Look.Cut, Border = 2, BorderColor = Look.Bad }, new(0xFF9C96));
    private static readonly Picture _glow = Icons.Get("glow");
    private static readonly Picture _sign = new("logo");
    private static readonly Picture _mine = new("effects/mine");

    private readonly Image _picture = new() { StopsPointer = false };
    private readonly Label _words = new(Look.Strong with { Weight = 800 })
    {
        Anchor = Anchor.BottomEdge, Margins = new(8, 0, 8, 38), Height = 54, Align = Anchor.Centre, Wraps = false,
    };
    /// <summary>
    /// Look of the back, chosen by Deal. The front of a card that is neither chosen nor a mine
    /// keeps it.
    /// </summary>
    private ButtonStyle _face = _back;
    /// <summary>
    /// Colour of the glow behind the card; with an alpha of 0 Paint leaves the glow out.
    /// </summary>
    private Color _shine;
    private BundleItem? _thing;
    private bool _isMine;
    /// <summary>
    /// Current lift, between 0 and Lift. Place combines it with Depth.
    /// </summary>
    private float _raised;

    public TowerCard() : base(_back)
    {
        Size = new(CardWidth, CardHeight);
        Children = [_picture, _words];
    }

    /// <summary>Distance below the resting position.</summary>
    public float Depth
    {
        get;
        set
        {
            field = value;
            Place();
        }
    }

    /// <summary>True while the server's answer is pending.</summary>
    public bool IsAsking { get; set; }

    /// <summary>True for a mine that has exploded already: the card is hidden.</summary>
    public bool IsGone { get; private set; }

    /// <summary>Resets the card and puts it face down.</summary>
    public void Deal(Email.Annex card, bool isRich, bool isRichest)
    {
        // A Turn still running from the previous deal would otherwise go on and show the front of
        // the new card.
        StopRoutines();
        _isMine = card.death;
        IsGone = FortuneTowerManager.IsClearedMine(card);
        // Only the first item is shown. Without one the front has no picture and, unless it is a
        // mine, no text.
        _thing = BundleItem.Of(card).FirstOrDefault();
        // The richest look wins over the rich one. ShowBack reads _face, so it has to be chosen
        // before that call.
        _face = isRichest ? _top : isRich ? _safe : _back;
        (Object.LocalScale, Zoom, Alpha, IsAsking, Depth) = (Vector3.One, 1, IsGone ? 0 : 1, false, 0);
        ShowBack();
    }

    /// <summary>Turns the card; the chosen one grows.</summary>
    public void TurnOver(bool isChosen) => StartRoutine(Turn(isChosen));

    /// <summary>Shows the front without animation, for a climb that is continued after a mine.</summary>
    public void LieOpen() => ShowFront(isChosen: true);

    /// <summary>Dims the card while another decision is pending.</summary>
    public void SetDimmed(bool isDimmed) => Alpha = IsGone ? 0 : isDimmed ? 0.45f : 1;

    /// <summary>True while the card can be turned.</summary>
    public bool IsOpen { get; set; }

    protected override bool IsLive => IsOpen && !IsGone;

    public override void Click()
    {
        if (IsLive)
            base.Click();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        // A waiting card stays up even when the pointer leaves it or it is no longer live.
        var goal = IsAsking || (IsLive && (IsHovered || IsHeld)) ? Lift : 0;
        if (_raised != goal)
        {
            _raised = Maths.MoveTowards(_raised, goal, Clock.UnscaledDelta * LiftSpeed);
            Place();
            // Only a card that is face down changes its look with the pointer; a turned one keeps
            // the style set by ShowFront.
            if (_words.Text == "?")
                (Style, _words.Color, _shine) = goal > 0
                    ? (_pointed, Look.AmberLight, Look.Amber.Fade(0.5f))
                    : (_face, Look.Muted, Color.Clear);
        }
        // The text pulses between 0 and 1 about every 0.7 s (2π / 9). Turn sets the alpha back to
        // 1, or the text could stay faint.
        if (IsAsking)
            _words.Alpha = 0.5f + (0.5f * (float)Math.Sin(Clock.UnscaledTime * 9));
    }

    protected override void Paint(Painter painter)
    {
        // Painted before the card so that it lies behind it, reaching 90 units past each edge.
        if (_shine.A > 0)
            painter.Picture(Rect.Inset(-90), _glow, _shine);
        base.Paint(painter);
    }

    /// <summary>
    /// X is left as it is, so the card's column can be set from outside. A lift of 28 at a depth of
    /// 100 gives Y = -72.
    /// </summary>
    private void Place() => Position = new(Position.X, _raised - Depth);

    private void ShowBack()
    {
        _shine = Color.Clear;
        (Style, _words.Text, _words.Color, _words.Alpha, _picture.Picture) = (_face, "?", Look.Muted, 1, _sign);
        (_picture.Size, _picture.Position) = (new(126, 78), new(0, 34));
        _words.Style = _words.Style with { Size = 46 };
    }

    private void ShowFront(bool isChosen)
    {
        // A mine looks the same whether chosen or not. The style is set first because the text
        // colour below is read from it.
        Style = _isMine ? _mined : isChosen ? _won : _face;
        _shine = !isChosen ? Color.Clear : _isMine ? Look.Enemy.Fade(0.6f) : Look.Gold.Fade(0.55f);
        (_words.Text, _words.Color, _words.Alpha) =
            (_isMine ? Texts.Mine : _thing is { Amount: var amount } ? isChosen ? $"+{amount}" : amount : "", Style.Text, 1);
        _words.Style = _words.Style with { Size = isChosen && !_isMine ? 40 : 28 };
        _picture.Picture = _isMine ? _mine : _thing?.Picture;
        (_picture.Size, _picture.Position) = (_isMine ? new(134, 90) : new(96), new(0, 34));
        // A cleared mine stays invisible; cards that weren't chosen are fainter than the chosen
        // one.
        Alpha = IsGone ? 0 : isChosen ? 1 : 0.72f;
    }

    private IEnumerator Turn(bool isChosen)
    {
        (IsAsking, _words.Alpha) = (false, 1);
        // The width goes from 1 down to 0.02 at the halfway point and back to 1, which looks like
        // a turn. The front is swapped in when the card is narrowest.
        for (var passed = 0f; passed < TurnTime; passed += Clock.UnscaledDelta)
        {
            var part = passed / TurnTime;
            if (part >= 0.5f && _words.Text == "?")
                ShowFront(isChosen);
            Object.LocalScale = new(MathF.Max(0.02f, MathF.Abs(1 - (2 * part))), 1, 1);
            yield return null;
        }
        // A long frame can end the loop before its second half was reached, so the front is set
        // again here.
        ShowFront(isChosen);
        Object.LocalScale = Vector3.One;
        // As the last sibling the chosen card isn't covered by its neighbours when it grows.
        if (isChosen)
            Object.SiblingIndex = int.MaxValue;
        // Skipped for the other cards. The zoom grows towards 1.16 and is 1.08 after 0.1 s.
        for (var passed = 0f; isChosen && passed < 0.2f; passed += Clock.UnscaledDelta)
        {
            Zoom = 1 + (0.16f * passed / 0.2f);
            yield return null;
        }
    }
}
