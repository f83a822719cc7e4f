namespace Duskroll.Core.Web;

/// <summary>Where the device's requests to the web are to go through.</summary>
public interface IProxyGetter
{
    /// <summary>The proxy's host; empty when there is none.</summary>
    string Name { get; }

    /// <summary>-1 when none is told.</summary>
    int Port { get; }
}
