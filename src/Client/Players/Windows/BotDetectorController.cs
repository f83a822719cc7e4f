using Duskroll.Players.Records;
using Duskroll.Server;
using Duskroll.Ui;

namespace Duskroll.Players.Windows;

/// <summary>Lets a player whom the server takes for a bot prove that he is none.</summary>
public sealed class BotDetectorController : AutoCreateSingleton<BotDetectorController>
{
    private CaptchaWindow? _captchaWindow;
    private Action? _verifiedAction;
    private Action? _abortAction;

    /// <summary>Asks him. When he passes, what he wanted to do is tried again.</summary>
    public void VerifyPlayer(Action verifiedAction, Action? abortAction = null)
    {
        (_verifiedAction, _abortAction) = (verifiedAction, abortAction);
        _captchaWindow = new CaptchaWindow
        {
            CaptchaUrl = App.BuildCaptchaHttpUrl, VerifyAction = VerifyCaptcha, DestroyOnDismiss = true,
        };
        _captchaWindow.EventOnCloseTransitionFinished += Closed;
        App.ScreenManager?.AppendWindow(_captchaWindow);
    }

    private Task VerifyCaptcha(string answer) =>
        App.ClearBotFlag(answer).OnFinished<Task<BotDetectorCaptchaAnswer>>(task =>
        {
            if (task.Exception != null || task.Result is { valid: false, banned: false })
                _captchaWindow!.Retry();
            else if (task.Result.valid)
                PlayerVerified();
            else
                PlayerBanned();
        });

    private void PlayerVerified()
    {
        _abortAction = null;
        _captchaWindow?.Withdraw();
        _verifiedAction?.Invoke();
    }

    /// <summary>The next connection tells him for how long.</summary>
    private void PlayerBanned()
    {
        _captchaWindow?.Withdraw();
        App.GetMetagameHandlerClient().Resync();
    }

    /// <summary>However it was closed: who doesn't pass has given up.</summary>
    private void Closed(Window window)
    {
        var abort = _abortAction;
        _abortAction = null;
        abort?.Invoke();
    }
}
