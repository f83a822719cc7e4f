/*
 * Leads one rewarded video at a time through loading, showing and closing, while a subclass makes
 * the network's own calls and reports back through the protected On methods. Each failure or close
 * asks for the next load after a delay, but the first load is not requested here and is up to the
 * subclass.
 */
using Duskroll.Core.Helpers;
using Duskroll.Services.Ads;

namespace Duskroll.Services.Unused;

/// <summary>Base of ad networks: keeps one video loaded and retries when loading fails.</summary>
public abstract class AdsData : IAdsData
{
    private const double _delayFailed = 2;
    private const double _delayCompleted = 0.1;

    private readonly Host _host = Host.Current;
    private Action? _actionOpen;
    private Action? _actionClose;
    private Action<bool>? _actionReward;
    private bool _successReward;
    private int _retryReward;

    public ObservableValue<bool> IsLoadedReward { get; } = new(false);

    public void Init(Action? open, Action? close)
    {
        (_actionOpen, _actionClose) = (open, close);
        Init();
    }

    public void ShowRewardAd(Action<bool>? rewardCallBack)
    {
        // Without a loaded video the callback is dropped, not called with false.
        if (!IsLoadedReward.Value)
            return;
        // Cleared before showing, so a second call returns at once until another load succeeds.
        IsLoadedReward.Value = false;
        (_successReward, _actionReward) = (false, rewardCallBack);
        AdShowReward();
    }

    protected abstract void Init();

    protected abstract void AdShowReward();

    protected abstract void AdLoadReward();

    protected void OnLoadReward() => IsLoadedReward.Value = true;

    protected void OnFailedLoadReward(string error)
    {
        IsLoadedReward.Value = false;
        _retryReward++;
        Log.Info($"Loading a video failed {_retryReward} times: {error}");
        LoadAfter(_delayFailed);
    }

    protected void OnOpenReward() => _host.Post(() => _actionOpen?.Invoke());

    /// <summary>
    /// Only noted here; the reward callback hears of it when the video closes.
    /// </summary>
    protected void OnSuccessReward() => _successReward = true;

    protected void OnCloseReward() => _host.Post(() =>
    {
        // Taken and cleared before the callbacks run, so a repeated close event can't pay the same
        // reward twice.
        var (action, isEarned) = (_actionReward, _successReward);
        (_actionReward, _successReward) = (null, false);
        _actionClose?.Invoke();
        action?.Invoke(isEarned);
        LoadAfter(_delayCompleted);
    });

    /// <summary>Waits in real time, since the game may be paused.</summary>
    private void LoadAfter(double seconds) => _host.Post(() =>
    {
        // Counted from when the posted action runs, not from the network's call.
        var end = _host.Clock.UnscaledTime + seconds;
        App.Instance.StartRoutine(Load());

        System.Collections.IEnumerator Load()
        {
            yield return Wait.Until(() => _host.Clock.UnscaledTime >= end);
            AdLoadReward();
        }
    });
}
