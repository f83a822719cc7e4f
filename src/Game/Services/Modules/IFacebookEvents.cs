/*
 * Receives app events, and tells whether the service is initialized.
 */
namespace Duskroll.Services.Modules;

public interface IFacebookEvents
{
    bool IsInitialized { get; }

    void LogAppEvent(string name, IReadOnlyDictionary<string, object> parameters);
}
