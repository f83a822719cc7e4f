/*
 * Holds the keys of the default captions rather than their texts: each property looks its text up
 * again whenever it is read.
 */
namespace Duskroll.Ui;

/// <summary>Localised captions of the default popup buttons.</summary>
public sealed class PopUpLocalizationKeys
{
    private readonly LocalizationKey _cancelKey = Texts.Cancel;
    private readonly LocalizationKey _yesKey = Texts.Yes;
    private readonly LocalizationKey _noKey = Texts.No;
    private readonly LocalizationKey _ok = Texts.Ok;

    public string Cancel => _cancelKey.GetLocalized();

    [Unused]
    public string Yes => _yesKey.GetLocalized();

    [Unused]
    public string No => _noKey.GetLocalized();

    public string OK => _ok.GetLocalized();
}
