/*
 * Checks that CertificateValidator knows a server by its public key: a certificate with another
 * name and lifetime passes if the key is the same, and one with the same name but another key does
 * not.
 */
using System.Net.Security;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;

namespace Duskroll.Tests.Core;

public class CertificateValidatorTests
{
    [Fact]
    public void AServerIsKnownByItsKey()
    {
        using var key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        using var otherKey = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        var validator = new CertificateValidator();
        Assert.False(Accepts(Certify("a", key, 1)));
        validator.Allow([Certify("a", key, 1).RawData]);
        Assert.True(Accepts(Certify("b", key, 400)));
        Assert.False(Accepts(Certify("a", otherKey, 1)));
        // Bytes that are no certificate make Allow throw, and the key allowed earlier must still
        // count afterwards.
        Assert.ThrowsAny<CryptographicException>(() => validator.Allow([[1, 2, 3]]));
        Assert.True(Accepts(Certify("a", key, 1)));

        // Each call reports a name mismatch, so acceptance comes from the allowed key alone.
        bool Accepts(X509Certificate certificate) =>
            validator.ValidateServerCertificate(this, certificate, null, SslPolicyErrors.RemoteCertificateNameMismatch);
    }

    private static X509Certificate2 Certify(string name, ECDsa key, int days)
    {
        var start = new DateTimeOffset(2026, 1, 1, 0, 0, 0, TimeSpan.Zero);
        return new CertificateRequest($"CN={name}", key, HashAlgorithmName.SHA256).CreateSelfSigned(start, start.AddDays(days));
    }
}
