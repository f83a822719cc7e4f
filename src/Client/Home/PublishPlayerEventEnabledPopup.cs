using Duskroll.Engine.Interface;
using Duskroll.Social;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Home;

/// <summary>Whether others read in the chat what the player has achieved, and what that means.</summary>
public sealed class PublishPlayerEventEnabledPopup : Window
{
    private Toggle _isTold = null!;

    public Action? OnEventFunction { get; set; }

    /// <summary>The options have the same switch.</summary>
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
