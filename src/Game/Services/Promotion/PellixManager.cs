/*
 * Fetches a JSON dictionary of recommended games and hands it to CheckConfig of the base class.
 * Refresh starts a Download routine only when Init has run and Address isn't empty, so the two can
 * come in either order. Afterwards a changed Address and each new hour start another download.
 */
using System.Collections;
using Duskroll.Engine.Web;

namespace Duskroll.Services.Promotion;

/// <summary>Downloads the list of recommended games, at the start and every hour.</summary>
public sealed class PellixManager : BasePellixManager, IObserver<ValueTuple>
{
    private const float NET_TIMEOUT = 15;

    private bool _isStarted;

    /// <summary>URL of the list; empty when there is none.</summary>
    public string Address
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            Refresh();
        }
    } = "";

    public override void Init()
    {
        _isStarted = true;
        Refresh();
        TimeUtil.IntervalHour().Subscribe(this);
    }

    public void OnNext(ValueTuple value) => Refresh();

    void IObserver<ValueTuple>.OnCompleted()
    {
    }

    void IObserver<ValueTuple>.OnError(Exception error)
    {
    }

    private void Refresh()
    {
        if (_isStarted && Address.Length > 0)
            App.Instance.StartRoutine(Download());
    }

    /// <summary>After an error the former list stays.</summary>
    private IEnumerator Download()
    {
        using var request = new WebRequest(Address).Send();
        var clock = Host.Current.Clock;
        // Unscaled time keeps the limit at 15 real seconds even when game time is slowed or
        // paused.
        var end = clock.UnscaledTime + NET_TIMEOUT;
        yield return Wait.Until(() => request.IsDone || clock.UnscaledTime >= end);
        // Also covers a request that is still running at the time limit; disposal at the end of
        // the routine releases it.
        if (!request.IsSuccess)
        {
            Log.Info($"Downloading the recommended games failed: {(request.IsDone ? request.Error : "no answer in time")}");
            yield break;
        }
        try
        {
            // JSON null counts as an empty dictionary, which sets Config to null, whereas a list
            // that can't be parsed leaves the former Config in place.
            CheckConfig(Json.Read<Dictionary<string, PellixConfigData>>(Json.Parse(request.Text)) ?? []);
        }
        catch (Exception e) when (e is System.Text.Json.JsonException or InvalidCastException)
        {
            Log.Warning($"The list of recommended games can't be parsed: {e.Message}");
        }
    }
}
