namespace Duskroll.Core.Web;

/// No proxy.
public sealed class NullProxyGetter : IProxyGetter
{
    public string Name => "";

    public int Port => -1;
}
