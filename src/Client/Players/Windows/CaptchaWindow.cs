using System.Collections;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Platform;
using Duskroll.Engine.Web;
using Duskroll.Ui;

namespace Duskroll.Players.Windows;

/// <summary>Shows a picture of a few letters that only a person can read, and takes what the player reads there.</summary>
public sealed partial class CaptchaWindow : Window
{
    private const float RetryTime = 1;

    private Routine? _fetch;

    /// <summary>Where the picture comes from. It is another one each time.</summary>
    public required Func<string> CaptchaUrl { get; init; }

    /// <summary>Takes the answer; the button waits for what comes of it.</summary>
    public required Func<string, IEnumerator> VerifyAction { get; init; }

    public override void Show()
    {
        base.Show();
        Reset();
    }

    /// <summary>After an answer that was wrong.</summary>
    public void Retry()
    {
        _error.Active = true;
        Reset();
    }

    /// <summary>The keyboard of a phone covers the lower half.</summary>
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
