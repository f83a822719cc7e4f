using Duskroll.Battle.Net;
using Duskroll.Ui;

namespace Duskroll.Battle.View.Hud;

/// <summary>Asks the player whether to leave the battle, and says what that costs.</summary>
public sealed class LeaveQuestion : Component
{
    private IPopUpBuilder? _giveUp;

    public required Action Confirmed { get; init; }

    public bool IsOpen => _giveUp is { PopUp.ActiveInScene: true };

    /// <summary>What the player pressed to be asked.</summary>
    public string Source { get; private set; } = "";

    public void Ask(string source)
    {
        Source = source;
        // What it costs changes in the course of a battle.
        var message = HandleLeaveGameMessage.GetMessage(App.NetworkManager);
        _giveUp ??= PopUp.Build().WithChoice(Texts.Attention, message, Ui.Texts.Stay, Ui.Texts.Leave, Confirmed);
        _giveUp.WithContent(message);
        _giveUp.Show();
    }

    public void Hide() => _giveUp?.Hide();

    protected override void OnDestroyed() => _giveUp?.PopUp.Destroy();
}
