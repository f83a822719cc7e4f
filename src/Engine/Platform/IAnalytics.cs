/*
 * Takes analytics events, each a name with its parameters by key.
 */
namespace Duskroll.Engine.Platform;

public interface IAnalytics
{
    void Send(string name, IReadOnlyDictionary<string, object> parameters);
}
