using Duskroll.Engine.Interface;
using Duskroll.Social;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Home;

/// <summary>Explains and changes whether the player's achievements are announced in the chat.</summary>
public sealed class PublishPlayerEventEnabledPopup : Window
{
    private Toggle _isTold = null!;

    public Action? OnEventFunction { get; set; }

    /// <summary>The options have a toggle for the same setting.</summary>
    public override void Show()
    {
        base.Show();
        _isTold.IsOn = App.ChatPublishPlayerEventEnabled;
    }

    public void OnClickSetEventToggle(bool isOn)
    {
        App.ChatPublishPlayerEventEnabled = isOn;
        OnEventFunction?.Invoke();
    }

    protected override void Build() => Children =
    [
        new WindowFrame(
            this,
            Texts.TellOthers,
            new Label($"{Texts.TellOthersNote.GetLocalized()}\n\n{Texts.TellOthersHint.GetLocalized()}", Look.Body),
            new OptionRow("chat", Texts.TellOthers, _isTold = new Toggle { Changed = OnClickSetEventToggle })),
    ];
}
