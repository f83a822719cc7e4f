namespace Duskroll.Core.Web;

/// <summary>The proxy for web requests.</summary>
public interface IProxyGetter
{
    /// <summary>Host name of the proxy; empty when there is none.</summary>
    string Name { get; }

    /// <summary>-1 when there is no port.</summary>
    int Port { get; }
}
