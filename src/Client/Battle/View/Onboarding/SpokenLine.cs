/*
 * Shows a sentence next to a model of the speaker's head. Say restarts the writing and resets
 * _passed, from which OnFrame computes the nod.
 */
using Duskroll.Engine.Interface;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Battle.View.Onboarding;

/// <summary>Speech panel with one sentence of Wren, whose head nods.</summary>
public sealed class SpokenLine : Panel
{
    private const float WriteTime = 0.4f;
    private const float NodTime = 0.7f;

    private readonly WrittenLabel _words;
    private readonly ModelView _head;
    private float _passed;

    public SpokenLine() : base(
        Look.BattlePlate with
        {
            Top = Look.Steel.Fade(0.95f),
            Bottom = Look.Night.Fade(0.95f),
            TopLine = 4,
            TopLineColor = Look.Amber,
            Border = 0,
        })
    {
        (StopsPointer, KeepsSides) = (false, false);
        // The left padding of 150 keeps the words clear of the head, which ignores the layout and
        // ends at 14 + 126 = 140.
        Components.Add(new HorizontalLayout { Padding = new(150, 0, 46, 0), Align = Anchor.Centre });
        Children =
        [
            _words = new WrittenLabel(Look.Strong with { Size = 38, Weight = 700 })
            {
                Time = WriteTime, Height = 92, Align = Anchor.Left, Wraps = false,
            },
            _head = new ModelView
            {
                Anchor = Anchor.BottomLeft, Position = new(14, -4), Size = new(126, 136), Yaw = 186, Pitch = 0, IgnoresLayout = true,
            },
        ];
    }

    public void Say(string text)
    {
        _passed = 0;
        _words.Write(text);
    }

    /// <summary>
    /// The head is made when first enabled and kept for later times.
    /// </summary>
    protected override void OnEnabled() => _head.Model ??= new Wren().Head;

    protected override void OnFrame()
    {
        if (_passed > NodTime)
            return;
        _passed += Clock.UnscaledDelta;
        // One full sine wave: 7 down to -7 and back. The last frame overshoots NodTime, and the
        // clamp then brings the pitch back to about 0.
        _head.Pitch = 7 * MathF.Sin(Maths.Clamp01(_passed / NodTime) * MathF.Tau);
    }
}
