using System.Net.Security;
using System.Security.Cryptography.X509Certificates;

namespace Duskroll.Core.Web;

/// Accepts the servers whose keys the game knows, and no others: who signed a certificate, for which name and until when,
/// does not count. Connections ask it on their own threads.
public sealed class CertificateValidator
{
    private volatile byte[][] _serverKeys = [];

    /// Replaces the certificates (in DER) whose keys are accepted. When one can't be read all stays as it was.
    public void Allow(IEnumerable<byte[]> certificates) =>
        _serverKeys = [.. certificates.Select(X509CertificateLoader.LoadCertificate).Select(c => c.GetPublicKey())];

    public bool ValidateServerCertificate(object sender, X509Certificate? certificate, X509Chain? chain, SslPolicyErrors sslPolicyErrors)
    {
        var key = certificate?.GetPublicKey();
        return key != null && Array.Exists(_serverKeys, known => known.AsSpan().SequenceEqual(key));
    }
}
