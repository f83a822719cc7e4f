using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using Duskroll.Engine.Storage;

namespace Duskroll.LocalServer.Accounts;

/// <summary>The server's TLS certificate. Games recognise the server by its key, so it is kept.</summary>
public static class ServerCertificate
{
    /// <summary>File with the public part, which other games are given.</summary>
    public const string PublicFile = "server.cer";

    private const string Key = "certificate";

    /// <summary>Loads the certificate, or creates it on the first start. Only the folder's owner can read its key.</summary>
    public static X509Certificate2 Open(string folder)
    {
        var path = Path.Combine(folder, "server-key.json");
        // Throws when this user may not read the file. The store would take it for damaged, and games wouldn't recognise the new key.
        if (File.Exists(path))
            File.OpenRead(path).Dispose();
        var store = new ProtectedStore(path);
        if (store.Get(Key) is not { } kept || Read(kept) is not { } certificate)
        {
            store.Set(Key, kept = Make());
            certificate = Read(kept)!;
        }
        File.WriteAllBytes(Path.Combine(folder, PublicFile), certificate.Export(X509ContentType.Cert));
        return certificate;
    }

    /// <summary>Null when it is damaged. Other games need the new public file then.</summary>
    private static X509Certificate2? Read(string kept)
    {
        try
        {
            return X509CertificateLoader.LoadPkcs12(Convert.FromBase64String(kept), null);
        }
        catch (Exception e) when (e is FormatException or CryptographicException)
        {
            Log.Error($"The server's key is damaged, and a new one takes its place. Give other machines the new {PublicFile}: {e.Message}");
            return null;
        }
    }

    private static string Make()
    {
        using var key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        var request = new CertificateRequest("CN=Duskroll", key, HashAlgorithmName.SHA256);
        using var certificate = request.CreateSelfSigned(DateTimeOffset.UnixEpoch, new DateTimeOffset(9999, 1, 1, 0, 0, 0, TimeSpan.Zero));
        return Convert.ToBase64String(certificate.Export(X509ContentType.Pfx));
    }
}
