using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;
using Duskroll.Players;
using Duskroll.Server;

namespace Duskroll.Shell;

/// <summary>Progress screen of a connection to the account server: a tank in front of the sunset. Over a running game only the horizon,
/// which is the progress bar, lies on the dimmed screen.</summary>
public partial class Connecting : Widget
{
    private const float TipTime = 5;

    /// <summary>Progress per second while the server hasn't answered yet.</summary>
    private const float WaitingSpeed = 0.1f;

    private static readonly LocalizationKey[] _stepMessages = [Texts.Calling, Texts.Answering, Texts.Opening];
    private static readonly LocalizationKey[] _tipMessages = [Texts.TipEngine, Texts.TipBack, Texts.TipCover, Texts.TipTurret];

    private readonly Dissolve _dissolve = new();
    private float _untilTip = TipTime;
    private float _untilRetry;
    private float _wait;
    private bool _isOverGame;

    /// <summary>Step of the connection, from 1; 0 while the screen is hidden.</summary>
    public int Step { get; private set; }

    /// <summary>True while the server doesn't answer: the sun is down.</summary>
    public bool IsOffline
    {
        get;
        set
        {
            field = value;
            ShowWords();
        }
    }

    /// <summary>Shows a step. With <paramref name="silent"/> the screen stays invisible and only keeps the step.</summary>
    public virtual void Show(int step, bool showBackground, bool silent)
    {
        var former = Step;
        Step = step;
        // No game is visible while a scene changes. A full picture stays until the connection is done.
        var isOnTheWay = App.Instance.ChangingScene || App.Instance.ShowLoadingIndicator || App.ScreenOverlay.IsFading();
        _isOverGame = showBackground && (former == 0 || !Object.Active ? !isOnTheWay : _isOverGame);
        if (former == 0)
            Progress = 0;
        ShowWords();
        if (silent)
            _dissolve.Hide();
        else
            _dissolve.Show();
        var share = (Math.Min(step, _stepMessages.Length) - 1) / (_stepMessages.Length - 1f);
        if (step == former || share >= Progress)
            Progress = share;
    }

    public void Hide()
    {
        var goesOver = !_isOverGame && !IsOffline && App.State == App.AppState.Menus;
        (Step, _wait) = (0, 0);
        IsOffline = false;
        if (goesOver)
            _dissolve.FadeOut();
        else
            _dissolve.Hide();
    }

    /// <summary>Shows the time until the next automatic retry as progress.</summary>
    public void ShowNextRetry(float seconds) => _untilRetry = _wait = seconds;

    protected override void OnFrame()
    {
        if (Step == 0)
            return;
        if (_wait > 0)
        {
            _untilRetry -= Clock.Delta;
            Progress = 1 - (_untilRetry / _wait);
            if (_untilRetry <= 0)
                _wait = 0;
        }
        else if (Step == 1)
        {
            Progress = (Progress >= 1 ? 0 : Progress) + (WaitingSpeed * Clock.Delta);
        }
        _untilTip -= Clock.Delta;
        if (_untilTip > 0)
            return;
        _untilTip = TipTime;
        if (!IsOffline)
            _tip.Text = _tipMessages.RandomElement();
    }

    /// <summary>Says why there is no connection, and what the player can do.</summary>
    private static (string Title, string Fault, string Advice) Explain() => App.ServerFault switch
    {
        { RunningAt: { } address } => (Texts.NoConnection, Texts.ServersInUse, Texts.PlayOnThem.GetLocalized($"--server {address}")),
        { } fault => (Texts.NoConnection, Texts.ServersBroken, Markup.Escape(fault.Reason)),
        _ when App.GetMetagameHandlerClient().IsServerUnknown => (Texts.NoConnection, Texts.OtherCertificate, Texts.AskForCertificate),
        _ when StartFaults.ServersLackRoom => (Texts.DiskFull, Texts.MakeRoom, ""),
        _ => (Texts.NoConnection, Texts.NoAnswer, Texts.KeepsCalling),
    };

    private void ShowWords()
    {
        if (Step == 0)
            return;
        Arrange();
        var (title, fault, advice) = IsOffline ? Explain() : default;
        Message = IsOffline ? fault! : _stepMessages[Math.Min(Step, _stepMessages.Length) - 1];
        _title.Text = IsOffline ? title! : "Duskroll";
        _tip.Text = IsOffline ? advice! : _tipMessages[0];
        _tip.Active = IsOffline || App.UserProfile is { EditUserTutorialDone: false };
        var version = Texts.Version.GetLocalized(BuildInfo.AppVersion);
        (_left.Text, _right.Text) = IsOffline
            ? (App.HasEnv && App.Env.PublicGUID is { Length: > 0 } id ? $"{Texts.PlayerNumber}  <color=#EAF0F2>{id}</color>" : "", version)
            : (version, App.ServerRegion is { } region ? App.CommonLocalizedTexts.GetRegion(region.Region) : "");
    }
}
