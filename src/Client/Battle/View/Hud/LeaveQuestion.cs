using Duskroll.Battle.Net;
using Duskroll.Ui;

namespace Duskroll.Battle.View.Hud;

/// <summary>Confirmation before leaving a battle, with the cost of leaving.</summary>
public sealed class LeaveQuestion : Component
{
    private IPopUpBuilder? _giveUp;

    public required Action Confirmed { get; init; }

    public bool IsOpen => _giveUp is { PopUp.ActiveInScene: true };

    /// <summary>Analytics name of the control that opened it.</summary>
    public string Source { get; private set; } = "";

    public void Ask(string source)
    {
        Source = source;
        // The cost changes during a battle.
        var message = HandleLeaveGameMessage.GetMessage(App.NetworkManager);
        _giveUp ??= PopUp.Build().WithChoice(Texts.Attention, message, Ui.Texts.Stay, Ui.Texts.Leave, Confirmed);
        _giveUp.WithContent(message);
        _giveUp.Show();
    }

    public void Hide() => _giveUp?.Hide();

    protected override void OnDestroyed() => _giveUp?.PopUp.Destroy();
}
