using System.Net.Security;
using System.Security.Cryptography.X509Certificates;

namespace Duskroll.Core.Web;

/// <summary>Validates server certificates by their public keys (pinning). Issuer, name and expiry are ignored. Thread-safe.</summary>
public sealed class CertificateValidator
{
    private volatile byte[][] _serverKeys = [];

    /// <summary>Replaces the accepted certificates (DER). When one is invalid, this throws and the former ones stay.</summary>
    public void Allow(IEnumerable<byte[]> certificates) =>
        _serverKeys = [.. certificates.Select(X509CertificateLoader.LoadCertificate).Select(c => c.GetPublicKey())];

    public bool ValidateServerCertificate(object sender, X509Certificate? certificate, X509Chain? chain, SslPolicyErrors sslPolicyErrors)
    {
        var key = certificate?.GetPublicKey();
        return key != null && Array.Exists(_serverKeys, known => known.AsSpan().SequenceEqual(key));
    }
}
