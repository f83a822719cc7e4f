using System.Collections;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;

namespace Duskroll.Ui.Unused;

/// <summary>Renders the glyphs of some text styles in advance, one per frame, to avoid a delay later.</summary>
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
