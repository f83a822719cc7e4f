/*
 * Writes the localized text of a key into a Label found with Get. A new key, new parameters, a
 * language change and enabling all lead to Render, which formats the text afresh.
 */
using Duskroll.Engine.Interface;

namespace Duskroll.Core.Unused;

/// <summary>Updates the label on the same object when its text or the language changes.</summary>
public sealed class LocalizedText(LocalizationKey? localizationKey = null) : Component
{
    private const string MissingKeyText = "<MISSING KEY>";

    private LocalizationKey? _localizationKey = localizationKey;
    private Label? _text;
    private string[] _parameters = [];

    public LocalizationKey? LocalizationKey
    {
        get => _localizationKey;
        set
        {
            _localizationKey = value;
            Render();
        }
    }

    public void SetParameters(params string[] parameters)
    {
        _parameters = parameters;
        Render();
    }

    protected override void OnCreated() => LocalizationManager.LanguageChanged += Render;

    protected override void OnEnabled() => Render();

    /// <summary>
    /// Undoes the subscription of OnCreated; otherwise the event would go on holding and calling
    /// the destroyed component.
    /// </summary>
    protected override void OnDestroyed() => LocalizationManager.LanguageChanged -= Render;

    private void Render()
    {
        // While no label is found, nothing is shown and the next Render looks again.
        _text ??= Get<Label>();
        if (_text != null)
            _text.Text = _localizationKey?.GetLocalized(_parameters) ?? MissingKeyText;
    }
}
