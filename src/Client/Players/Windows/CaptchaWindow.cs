using System.Collections;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Platform;
using Duskroll.Engine.Web;
using Duskroll.Ui;

namespace Duskroll.Players.Windows;

/// <summary>Shows a captcha and a field for its text.</summary>
public sealed partial class CaptchaWindow : Window
{
    private const float RetryTime = 1;

    private Routine? _fetch;

    /// <summary>Returns the URL of a new picture.</summary>
    public required Func<string> CaptchaUrl { get; init; }

    /// <summary>Sends the answer; the button waits for the returned routine.</summary>
    public required Func<string, IEnumerator> VerifyAction { get; init; }

    public override void Show()
    {
        base.Show();
        Reset();
    }

    /// <summary>Shows a new picture after a wrong answer.</summary>
    public void Retry()
    {
        _error.Active = true;
        Reset();
    }

    /// <summary>Moves the window above a phone's on-screen keyboard.</summary>
    protected override void OnFrame() =>
        _panel.Position = new(0, Device.IsPhone && Host.Get<Focus>().Control == _answer ? _panel.Rect.Height / 2 : 0);

    private void Reset()
    {
        _answer.Text = "";
        Refresh();
    }

    private void Refresh()
    {
        _captcha.Active = _ok.Interactable = false;
        _fetch?.Stop();
        _fetch = StartRoutine(FetchPicture());
    }

    private IEnumerator? Verify()
    {
        if (_answer.Text == "")
            return null;
        _ok.Interactable = false;
        return VerifyAction(_answer.Text);
    }

    private IEnumerator FetchPicture()
    {
        while (true)
        {
            using var request = new WebRequest(CaptchaUrl()).Send();
            yield return request;
            if (request.IsSuccess)
            {
                _captcha.Picture = Picture.Load(request.Data, "captcha");
                _captcha.Active = _ok.Interactable = true;
                yield break;
            }
            Log.Warning($"There is no captcha: {(request.IsNetworkError ? request.Error : request.StatusCode)}");
            yield return Wait.Seconds(RetryTime);
        }
    }
}
