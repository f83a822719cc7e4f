using System.Collections;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;

namespace Duskroll.Ui.Unused;

/// <summary>Draws the letters of some styles one a frame, before texts need them all at once.</summary>
public sealed class PreCacheFont : Component
{
    private const string PrecacheFontGlyphsString =
        "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789!@#$%^&*()-_+=~`[]{}|\\:;\"'<>,.?/ ";

    public TextStyle[]? MyCustomFonts { get; init; }

    protected override void OnCreated()
    {
        foreach (var style in MyCustomFonts ?? [])
            StartRoutine(Prepare(style));
    }

    private IEnumerator Prepare(TextStyle style)
    {
        foreach (var letter in PrecacheFontGlyphsString)
        {
            Host.Get<Display>().Prepare(letter, style);
            yield return null;
        }
    }
}
