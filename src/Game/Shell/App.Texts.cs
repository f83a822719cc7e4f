/*
 * Keeps one set of common texts for the App's whole life.
 */
namespace Duskroll.Shell;

public sealed partial class App
{
    private readonly LocalizedTextsCommon _commonLocalizedTexts = new();

    public static LocalizedTextsCommon CommonLocalizedTexts => Instance._commonLocalizedTexts;
}
