using System.Net.Security;
using System.Security.Cryptography.X509Certificates;

namespace Duskroll.Core.Web;

/// <summary>Accepts the servers whose keys the game knows, and no others: who signed a certificate, for which name and until when,
/// does not count. Connections ask it on their own threads.</summary>
public sealed class CertificateValidator
{
    private volatile byte[][] _serverKeys = [];

    /// <summary>Replaces the certificates (in DER) whose keys are accepted. When one can't be read all stays as it was.</summary>
    public void Allow(IEnumerable<byte[]> certificates) =>
        _serverKeys = [.. certificates.Select(X509CertificateLoader.LoadCertificate).Select(c => c.GetPublicKey())];

    public bool ValidateServerCertificate(object sender, X509Certificate? certificate, X509Chain? chain, SslPolicyErrors sslPolicyErrors)
    {
        var key = certificate?.GetPublicKey();
        return key != null && Array.Exists(_serverKeys, known => known.AsSpan().SequenceEqual(key));
    }
}
