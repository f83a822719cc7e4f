using System.Net.Security;
using System.Security.Cryptography.X509Certificates;

namespace Duskroll.Core.Web;

/// <summary>Validates server certificates by their public keys (pinning). Issuer, name and expiry are ignored. Thread-safe.</summary>
public sealed class CertificateValidator
{
    private volatile byte[][] _serverKeys = [];

    /// <summary>Called before a certificate is rejected, and may <see cref="Allow"/> others. Must not throw.</summary>
    public Action? Renew { get; set; }

    /// <summary>Replaces the accepted certificates (DER). When one is invalid, this throws and the former ones stay.</summary>
    public void Allow(IEnumerable<byte[]> certificates) =>
        _serverKeys = [.. certificates.Select(X509CertificateLoader.LoadCertificate).Select(c => c.GetPublicKey())];

    public bool ValidateServerCertificate(object sender, X509Certificate? certificate, X509Chain? chain, SslPolicyErrors sslPolicyErrors)
    {
        if (certificate?.GetPublicKey() is not { } key)
            return false;
        if (!IsKnown())
            Renew?.Invoke();
        return IsKnown();

        bool IsKnown() => Array.Exists(_serverKeys, known => known.AsSpan().SequenceEqual(key));
    }
}
