/*
 * Represents having no proxy; the empty name makes ProxyObserver.SetupProxy change nothing.
 */
namespace Duskroll.Core.Web;

public sealed class NullProxyGetter : IProxyGetter
{
    public string Name => "";

    public int Port => -1;
}
