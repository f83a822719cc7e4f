/*
 * Feeds a fixed configuration through CheckConfig as if a server had sent it, then makes its URL
 * differ by adding the ticks of the last renewal. Init does this once and subscribes to a timer
 * signal, which renews it later.
 */
using Duskroll.Services.Promotion;

namespace Duskroll.Services.Unused;

/// <summary>Recommends a made-up game with a new URL every few minutes, for testing.</summary>
public sealed class FakePellixManager : BasePellixManager, IObserver<ValueTuple>
{
    private const string CONFIG_MOCK = """
        { "default": { "icon": "", "url": "http://localhost/game", "name": "Lantern Bay" } }
        """;

    private static readonly TimeSpan _interval = TimeSpan.FromMinutes(5);

    private DateTime _intervalTime;

    private static DateTime Now => Host.Current.Clock.UtcNow;

    public override void Init()
    {
        CheckMock();
        _intervalTime = Now;
        TimeUtil.IntervalRemainTime().Subscribe(this);
    }

    public void OnNext(ValueTuple value)
    {
        // The signal only prompts this check: after 4:59 nothing happens, from 5:00 on the URL is
        // renewed.
        if (Now - _intervalTime < _interval)
            return;
        // Set before CheckMock, which writes these ticks into the URL.
        _intervalTime = Now;
        CheckMock();
    }

    void IObserver<ValueTuple>.OnCompleted()
    {
    }

    void IObserver<ValueTuple>.OnError(Exception error)
    {
    }

    private void CheckMock()
    {
        CheckConfig(Json.Read<Dictionary<string, PellixConfigData>>(Json.Parse(CONFIG_MOCK))!);
        Config?.url = $"{Config.url}/?v{_intervalTime.Ticks}";
    }
}
