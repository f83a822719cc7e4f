using Duskroll.Players.Records;
using Duskroll.Server;
using Duskroll.Ui;

namespace Duskroll.Players.Windows;

/// <summary>Shows a captcha when the server suspects a bot.</summary>
public sealed class BotDetectorController : AutoCreateSingleton<BotDetectorController>
{
    private CaptchaWindow? _captchaWindow;
    private Action? _verifiedAction;
    private Action? _abortAction;

    /// <summary>Opens the captcha. <paramref name="verifiedAction"/> is called after the right answer, to retry what the player wanted to
    /// do.</summary>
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

    /// <summary>Reconnects, which shows the duration of the ban.</summary>
    private void PlayerBanned()
    {
        _captchaWindow?.Withdraw();
        App.GetMetagameHandlerClient().Resync();
    }

    /// <summary>Closing the window without the right answer aborts.</summary>
    private void Closed(Window window)
    {
        var abort = _abortAction;
        _abortAction = null;
        abort?.Invoke();
    }
}
