/*
 * Holds a card's place in a layout while the card flies in from a source widget, turning between
 * its face and a back panel. Only the inner widget moves and scales, so the place itself stays
 * still. Enabling restarts the flight invisibly, and OnFrame then derives the whole pose from the
 * elapsed time.
 */
using Duskroll.Engine.Interface;
using Duskroll.Ui;

namespace Duskroll.Crates.Windows;

/// <summary>Placeholder of a card in a layout, with the animation of the card that flies there from a crate.</summary>
public sealed class Flight : Widget
{
    private const float FlightTime = 0.45f;

    private static readonly PanelStyle _backStyle = new(new(0x33424E), Look.Night) { Cut = 18, Border = 4, BorderColor = Look.Line };

    private readonly Widget _card;
    private readonly Panel _back;
    private readonly float _turns;
    private readonly float _rise;
    private float _passed;
    private Vector2 _from;

    public Flight(Widget content, Widget source)
    {
        (content.Anchor, content.Margins) = (Anchor.Fill, default);
        _back = new Panel(_backStyle)
        {
            Anchor = Anchor.Fill, StopsPointer = false,
            Children = [new Image(new("logo")) { Anchor = Anchor.Fill, Margins = new(24), StopsPointer = false, Alpha = 0.6f }],
        };
        Children = [_card = new Widget { Anchor = Anchor.Fill, Children = [content, _back] }];
        Source = source;
        // Varies the flight of each card.
        (_turns, _rise) = (Host.Current.Random.Range(1, 3) + 0.5f, Host.Current.Random.Range(20f, 160f));
    }

    /// <summary>The widget from which the card flies.</summary>
    public Widget Source { get; }

    protected override void OnEnabled() => (_passed, Alpha) = (0, 0);

    protected override void OnFrame()
    {
        if (_passed > FlightTime)
            return;
        // Measured in the first frame of each flight, as the offset from this place to the
        // source's centre.
        if (_passed == 0)
            _from = Placement.ToLocal(Source.Placement.GetBounds().Centre) - Rect.Centre;
        _passed += Clock.UnscaledDelta;
        // The last step is clamped to 1, so the card ends exactly in place.
        var part = Maths.Clamp01(_passed / FlightTime);
        var near = 1 - ((1 - part) * (1 - part) * (1 - part));
        // With 1.5 turns the cosine runs from -1, showing the back, to 1, showing the face.
        var turn = MathF.Cos((1 - near) * _turns * 2 * MathF.PI);
        Alpha = Maths.Clamp01(part * 6);
        _card.Position = new Vector2(_from.X * (1 - near), (_from.Y * (1 - near)) + (MathF.Sin(near * MathF.PI) * _rise));
        var size = Maths.Lerp(0.2f, 1, near);
        _card.Object.LocalScale = new(size * MathF.Max(0.02f, MathF.Abs(turn)), size, 1);
        _back.Active = turn < 0;
    }
}
