namespace Duskroll.Core.Web;

/// <summary>No proxy.</summary>
public sealed class NullProxyGetter : IProxyGetter
{
    public string Name => "";

    public int Port => -1;
}
