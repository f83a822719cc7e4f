using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;
using Duskroll.Players;
using Duskroll.Server;

namespace Duskroll.Shell;

/// <summary>The way to headquarters. From the first picture on it is the game's sign, a tank before the setting sun; in the middle of
/// the game only its horizon lies over the dimmed screen.</summary>
public partial class Connecting : Widget
{
    private const float TipTime = 5;

    /// <summary>How fast the horizon fills while nobody has answered, each second.</summary>
    private const float Calling = 0.1f;

    private static readonly LocalizationKey[] _stepMessages = [Texts.Calling, Texts.Answering, Texts.Opening];
    private static readonly LocalizationKey[] _tipMessages = [Texts.TipEngine, Texts.TipBack, Texts.TipCover, Texts.TipTurret];

    private readonly Dissolve _dissolve = new();
    private float _untilTip = TipTime;
    private float _nextTry;
    private float _wait;
    private bool _isOverGame;

    /// <summary>0 while it is hidden.</summary>
    public int Step { get; private set; }

    /// <summary>Nobody answers: the sun is down until somebody does.</summary>
    public bool IsOffline
    {
        get;
        set
        {
            field = value;
            ShowWords();
        }
    }

    /// <summary>Silently it only keeps count, until it is shown.</summary>
    public virtual void Show(int step, bool showBackground, bool silent)
    {
        var former = Step;
        Step = step;
        // On the way from one scene to another there is no game to lie over, and what began as the whole picture ends as one.
        var isOnTheWay = App.Instance.ChangingScene || App.Instance.ShowLoadingIndicator || App.ScreenOverlay.IsFading();
        _isOverGame = showBackground && (former == 0 || !Object.Active ? !isOnTheWay : _isOverGame);
        if (former == 0)
            Progress = 0;
        ShowWords();
        if (silent)
            _dissolve.Vanish();
        else
            _dissolve.Come();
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
            _dissolve.Go();
        else
            _dissolve.Vanish();
    }

    /// <summary>It calls again by itself, and the horizon shows when.</summary>
    public void TellNextTry(float seconds) => _nextTry = _wait = seconds;

    protected override void OnFrame()
    {
        if (Step == 0)
            return;
        if (_wait > 0)
        {
            _nextTry -= Clock.Delta;
            Progress = 1 - (_nextTry / _wait);
            if (_nextTry <= 0)
                _wait = 0;
        }
        else if (Step == 1)
        {
            Progress = (Progress >= 1 ? 0 : Progress) + (Calling * Clock.Delta);
        }
        _untilTip -= Clock.Delta;
        if (_untilTip > 0)
            return;
        _untilTip = TipTime;
        if (!IsOffline)
            _tip.Text = _tipMessages.RandomElement();
    }

    /// <summary>Why nobody answers, and what can be done about it.</summary>
    private static (string Title, string Fault, string Advice) Explain() => App.ServerFault switch
    {
        { AreInUse: true } => (Texts.NoConnection, Texts.ServersInUse, Texts.PlayOnThem.GetLocalized("--server localhost")),
        { } fault => (Texts.NoConnection, Texts.ServersBroken, Markup.Escape(fault.Reason)),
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
