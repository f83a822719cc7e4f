namespace Duskroll.Services.Modules;

public interface IThinkingData
{
    string DeviceId { get; }

    /// <summary>From now on the events are this account's.</summary>
    void Login(string accountId);

    void Track(string name, IReadOnlyDictionary<string, object?> parameters);

    /// <summary>Counts only the first time on a device.</summary>
    void TrackFirst(string name, IReadOnlyDictionary<string, object?> parameters);

    void SetUser(IReadOnlyDictionary<string, object?> properties);

    void SetUserOnce(IReadOnlyDictionary<string, object?> properties);

    void AddToUser(IReadOnlyDictionary<string, object?> amounts);

    /// <summary>Asked for what every event is to carry, at the moment of the event.</summary>
    void SetDynamicProperties(Func<IReadOnlyDictionary<string, object?>> properties);
}
