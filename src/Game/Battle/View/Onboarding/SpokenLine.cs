/*
 * Writes a sentence out letter by letter while a modelled head beside it nods. Say stores the text
 * and sets the time back to 0; OnFrame then moves that one time on, and both the letters and the
 * nod are worked out from it, until 1.1 seconds have passed and nothing is left to change.
 */
using Duskroll.Engine.Interface;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Battle.View.Onboarding;

/// One sentence of Wren's, who nods as she says it.
public sealed class SpokenLine : Panel
{
    private const float WriteTime = 0.4f;
    private const float NodTime = 0.7f;

    private readonly Label _words;
    private readonly ModelView _head;
    private string _text = "";
    private float _passed;
    private int _written;

    public SpokenLine() : base(Look.BattlePlate with { Top = Look.Steel.Fade(0.95f), Bottom = Look.Night.Fade(0.95f), TopLine = 4, TopLineColor = Look.Amber, Border = 0 })
    {
        StopsPointer = false;
        Components.Add(new HorizontalLayout { Padding = new(150, 0, 46, 0), Align = Anchor.Centre });
        Children =
        [
            _words = new Label(Look.Strong with { Size = 38, Weight = 700 }) { Height = 92, Align = Anchor.Left, Wraps = false },
            _head = new ModelView { Anchor = Anchor.BottomLeft, Position = new(14, -4), Size = new(126, 136), Yaw = 186, Pitch = 0, IgnoresLayout = true },
        ];
    }

    public void Say(string text)
    {
        (_text, _passed, _written) = (text, 0, -1);
        // Since _written is -1, even a count of 0 differs from it, so the former sentence goes at
        // once.
        Write();
    }

    protected override void OnEnabled() => _head.Model ??= new Wren().Head;

    protected override void OnFrame()
    {
        if (_passed > WriteTime + NodTime)
            return;
        _passed += Clock.UnscaledDelta;
        // One whole sine wave: 7 degrees at 0.175 seconds, -7 at 0.525, and level again from 0.7
        // on, where the clamp holds it.
        _head.Pitch = 7 * MathF.Sin(Maths.Clamp01(_passed / NodTime) * MathF.Tau);
        Write();
    }

    /// What isn't written yet keeps its place.
    private void Write()
    {
        // Rounds down: 20 letters after 0.1 seconds give 5.
        var count = (int)(_text.Length * Maths.Clamp01(_passed / WriteTime));
        if (count == _written)
            return;
        _written = count;
        _words.Text = count == _text.Length ? _text : $"{_text[..count]}<color=\"#00000000\">{_text[count..]}</color>";
    }
}
