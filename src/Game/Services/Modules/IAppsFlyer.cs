/*
 * Receives events whose parameter values must already be text.
 */
namespace Duskroll.Services.Modules;

public interface IAppsFlyer
{
    void SetCustomerUserId(string id);

    void SendEvent(string name, IReadOnlyDictionary<string, string> parameters);
}
