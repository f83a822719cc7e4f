/*
 * Reveals a text over Time by setting the whole string each time, with the part still to come in a
 * transparent colour tag, so lines don't reflow.
 */
using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;

namespace Duskroll.Ui.Widgets;

/// <summary>Text with a typewriter effect. The layout includes the hidden part from the start.</summary>
public sealed class WrittenLabel(TextStyle style) : Label(style)
{
    private string _words = "";
    /// <summary>
    /// Infinity counts as written, so OnFrame stays idle until the first Write.
    /// </summary>
    private float _passed = float.PositiveInfinity;
    private int _written;

    /// <summary>Duration in seconds.</summary>
    public required float Time { get; init; }

    public bool IsWritten => _passed >= Time;

    /// <summary>
    /// The count of -1 matches no real one, so ShowWritten replaces the old text even at zero
    /// letters.
    /// </summary>
    public void Write(string words)
    {
        (_words, _passed, _written) = (words, 0, -1);
        ShowWritten();
    }

    /// <summary>Skips the typewriter effect.</summary>
    public void Finish()
    {
        _passed = Time;
        ShowWritten();
    }

    protected override void OnFrame()
    {
        if (IsWritten)
            return;
        _passed += Clock.UnscaledDelta;
        ShowWritten();
    }

    private void ShowWritten()
    {
        // Of 20 letters with a Time of 2, 5 show after 0.5 seconds.
        var count = (int)(_words.Length * Maths.Clamp01(_passed / Time));
        if (count == _written)
            return;
        _written = count;
        Text = count == _words.Length ? _words : $"{_words[..count]}<color=\"#00000000\">{_words[count..]}</color>";
    }
}
