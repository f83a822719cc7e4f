/*
 * Fills a list with the available languages before each showing, so the mark on the current one is
 * up to date; a click on a row passes its language to OptionsWindow.SetLanguageTo, which saves it
 * and reloads the menus.
 */
using Duskroll.Core.Languages;
using Duskroll.Engine.Interface;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Home;

/// <summary>Choice of the game's language; each is listed by its native name.</summary>
public sealed class LanguageSelectWindow : Window
{
    private RowList<InfoRow> _content = null!;

    public override void Show()
    {
        // Writes into _content, so Build must have run by now.
        FillLanguages(LocalizationData.Data.Languages);
        base.Show();
    }

    public void FillLanguages(IReadOnlyList<string> languages) => _content.Show(languages, static (row, language) =>
    {
        row.Title = OptionsWindow.NameOf(language);
        row.IsChosen = language == LocalizationManager.CurrentLanguage;
        row.Clicked = () => OptionsWindow.SetLanguageTo(language);
    });

    protected override void Build() =>
        Children = [new WindowFrame(this, Texts.Language, _content = new RowList<InfoRow>(static () => new InfoRow()))];
}
