/*
 * Answers UtcNow with the device's clock plus an offset to server time, as long as that offset is
 * validated. Creation restores a stored offset if the date detector reports no change; OnStart
 * then checks the clock and starts a query, and OnFrame picks up the answer, validates the clock
 * and stores offset and time. Pausing, resuming and a periodic refresh store the valid time too,
 * as the point where the clock stands still once validation is lost.
 */
using System.Collections;
using System.Globalization;
using Duskroll.Engine.Storage;

namespace Duskroll.Core.Clocks;

/// <summary>A clock that the player can't manipulate: the device's clock, corrected by the time of a server. While it isn't validated, it
/// stands still at the last valid time.</summary>
public sealed class AppDateTime : AutoCreateManager<AppDateTime>
{
    private const string ServerOffsetKey = "AppDateTimeServerOffset";
    private const string LatestValidTimeKey = "AppDateTime_LatestValidTime";

    /// <summary>Seconds until servers that haven't answered are queried again.</summary>
    private const float RetryPause = 15;

    private static readonly TimeSpan _refreshTime = TimeSpan.FromMinutes(10);

    private readonly Preferences _preferences = Host.Current.Get<Preferences>();
    private readonly TimeServers _servers = Host.Current.Get<TimeServers>();
    private readonly DateChangedDetector _dateChangedDetector = new();
    private readonly NtpClock _ntpClock = new();
    private readonly HTTPClock _httpClock = new();
    private TimeSpan _serverOffset;
    private DateTime? _latestValidTime;
    private Routine? _query;
    private bool _waitingClock;
    private bool _validated;

    private event Action<bool>? ValidationChanged;

    public static event Action<bool> OnValidationChanged
    {
        add => Instance?.ValidationChanged += value;
        remove => Instance?.ValidationChanged -= value;
    }

    public static DateTime UtcNow => Instance?.TrustedTime ?? Host.Current.Clock.UtcNow;

    /// <summary>True while the clock is synchronized and the device's clock hasn't been changed.</summary>
    [Unused]
    public static bool Validated => Instance?._validated ?? false;

    [Unused]
    public static bool Invalid => !Validated;

    /// <summary>
    /// Without known servers nothing could ever validate the clock, so the device's time is used.
    /// With them, the stored time is read once and kept; if it can't be parsed, the device's time
    /// at that moment is kept instead.
    /// </summary>
    private DateTime TrustedTime =>
        _validated ? Clock.UtcNow + _serverOffset
        : _servers.AreKnown ? _latestValidTime ??= ReadLatestValidTime()
        : Clock.UtcNow;

    public static void Initialize() => Create();

    /// <summary>Queries the time servers again.</summary>
    public static void Synchronize() => Instance?.StartClocks();

    protected override void OnCreated()
    {
        base.OnCreated();
        // An offset holds only for the device clock that it was measured against, so it is dropped
        // if the date was changed.
        if (!_dateChangedDetector.IsUnchanged
            || !TimeSpan.TryParse(_preferences.GetText(ServerOffsetKey), CultureInfo.InvariantCulture, out var offset))
            return;
        _serverOffset = offset;
        SetValidated(true);
        StoreLatestValidTime();
    }

    protected override void OnStart()
    {
        CheckTime();
        StartClocks();
    }

    protected override void OnFrame()
    {
        if (_waitingClock && GetServerTime() is { } time)
        {
            _waitingClock = false;
            // Set before SetValidated, whose event handlers may already read UtcNow. With the
            // server at 12:05 and the device at 12:00, the offset is +5 minutes.
            _serverOffset = time - Clock.UtcNow;
            SetValidated(true);
            _dateChangedDetector.Validate();
            _preferences.Set(ServerOffsetKey, _serverOffset.ToString("c", CultureInfo.InvariantCulture));
            StoreLatestValidTime();
        }
        // Limits how far the clock falls back if the game ends without a pause.
        if (_validated && TrustedTime - _latestValidTime > _refreshTime)
            StoreLatestValidTime();
    }

    protected override void OnPaused() => StoreLatestValidTime();

    protected override void OnResumed()
    {
        // Comes before StoreLatestValidTime, which would otherwise save a time based on a changed
        // device clock.
        CheckTime();
        // An answer that arrived during the pause would be outdated by the length of the pause.
        if (!_validated || _waitingClock)
            StartClocks();
        StoreLatestValidTime();
    }

    protected override void OnDestroyed()
    {
        _ntpClock.Dispose();
        base.OnDestroyed();
    }

    /// <summary>
    /// The NTP answer is preferred when both are ready.
    /// </summary>
    private DateTime? GetServerTime() =>
        _ntpClock.Ready ? _ntpClock.ServerTime : _httpClock.Ready ? _httpClock.ServerTime : null;

    private void StartClocks()
    {
        // Must be set before the routine starts, as Query ends when it is false. A clock that is
        // already validated stays so during the query.
        _waitingClock = true;
        _query?.Stop();
        _query = StartRoutine(Query());
    }

    /// <summary>Queries the time until a server answers: the game may have been started before its servers.</summary>
    private IEnumerator Query()
    {
        while (_waitingClock && _servers.AreKnown)
        {
            // Both clocks are asked, but only the HTTP one is waited for; OnFrame polls them for
            // the result, which also ends this loop after its pause.
            _ntpClock.Sync();
            yield return _httpClock.Sync();
            yield return Wait.Seconds(RetryPause);
        }
    }

    private void CheckTime()
    {
        if (_validated && !_dateChangedDetector.IsUnchanged)
            SetValidated(false);
    }

    private void SetValidated(bool validated)
    {
        // Handlers hear only of real changes, not of each repeated synchronization.
        if (_validated == validated)
            return;
        _validated = validated;
        ValidationChanged?.Invoke(validated);
    }

    private void StoreLatestValidTime()
    {
        // Keeps an unvalidated time from overwriting the last valid one.
        if (!_validated)
            return;
        _latestValidTime = TrustedTime;
        _preferences.Set(LatestValidTimeKey, TrustedTime.ToString("O", CultureInfo.InvariantCulture));
    }

    private DateTime ReadLatestValidTime() =>
        DateTime.TryParse(
            _preferences.GetText(LatestValidTimeKey), CultureInfo.InvariantCulture, DateTimeStyles.AdjustToUniversal, out var time)
            ? time
            : Clock.UtcNow;
}
