namespace Duskroll.Core.Web;

/// Where the device's requests to the web are to go through.
public interface IProxyGetter
{
    /// The proxy's host; empty when there is none.
    string Name { get; }

    /// -1 when none is told.
    int Port { get; }
}
