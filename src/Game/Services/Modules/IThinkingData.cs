namespace Duskroll.Services.Modules;

public interface IThinkingData
{
    /// <summary>Assigns all further events to an account.</summary>
    void Login(string accountId);

    void Track(string name, IReadOnlyDictionary<string, object?> parameters);

    /// <summary>Sends an event that counts only once per device.</summary>
    void TrackFirst(string name, IReadOnlyDictionary<string, object?> parameters);

    void SetUser(IReadOnlyDictionary<string, object?> properties);

    void SetUserOnce(IReadOnlyDictionary<string, object?> properties);

    void AddToUser(IReadOnlyDictionary<string, object?> amounts);

    /// <summary>Sets a function that returns additional properties for each event.</summary>
    void SetDynamicProperties(Func<IReadOnlyDictionary<string, object?>> properties);
}
