using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using Duskroll.Engine.Storage;

namespace Duskroll.LocalServer.Accounts;

/// <summary>What this server proves with that it is the one that a game was told of. Games know it by its key, so it lasts.</summary>
public static class ServerCertificate
{
    /// <summary>The file, in the folder, that other games are given.</summary>
    public const string PublicFile = "server.cer";

    private const string Key = "certificate";

    /// <summary>Makes the key when the folder holds none yet. Only the folder's owner can read it.</summary>
    public static X509Certificate2 Open(string folder)
    {
        var store = new ProtectedStore(Path.Combine(folder, "server-key.json"));
        if (store.Get(Key) is not { } kept)
        {
            kept = Make();
            store.Set(Key, kept);
        }
        var certificate = X509CertificateLoader.LoadPkcs12(Convert.FromBase64String(kept), null);
        File.WriteAllBytes(Path.Combine(folder, PublicFile), certificate.Export(X509ContentType.Cert));
        return certificate;
    }

    private static string Make()
    {
        using var key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        var request = new CertificateRequest("CN=Duskroll", key, HashAlgorithmName.SHA256);
        using var certificate = request.CreateSelfSigned(DateTimeOffset.UnixEpoch, new DateTimeOffset(9999, 1, 1, 0, 0, 0, TimeSpan.Zero));
        return Convert.ToBase64String(certificate.Export(X509ContentType.Pfx));
    }
}
