using System.Diagnostics;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using System.Threading;
using Duskroll.Engine.Storage;

namespace Duskroll.LocalServer.Accounts;

/// <summary>The server's TLS certificate. Games recognise the server by its key, so it is kept.</summary>
public static class ServerCertificate
{
    /// <summary>File with the public part, which other games are given.</summary>
    public const string PublicFile = "server.cer";

    private const string KeyFile = "server-key.json";
    private const string Key = "certificate";

    private static readonly TimeSpan _lockInterval = TimeSpan.FromMilliseconds(20);
    private static readonly TimeSpan _lockTimeout = TimeSpan.FromSeconds(10);

    /// <summary>Loads the certificate, or creates it on the first start. Only the folder's owner can read its key. Throws when the key is
    /// there but can't be read: with a new one, other games wouldn't recognise the server any more.</summary>
    public static X509Certificate2 Open(string folder)
    {
        Directory.CreateDirectory(folder);
        using var publicFile = OpenPublicFile(Path.Combine(folder, PublicFile));
        var path = Path.Combine(folder, KeyFile);
        var kept = Array.FindAll([path, path + ".last"], File.Exists);
        if (kept.Length > 0 && !Array.Exists(kept, static file => Read(File.ReadAllBytes(file)) != null))
        {
            throw new IOException($"{path} is damaged. Put your backup of it there; without one, delete {KeyFile} and {KeyFile}.last. "
                + $"The next start makes a new key then, and other machines need the new {PublicFile}");
        }
        if (SafeFile.Read(path, Read) is not { } certificate)
        {
            new ProtectedStore(path).Set(Key, Make());
            certificate = Read(File.ReadAllBytes(path))!;
        }
        publicFile.SetLength(0);
        publicFile.Write(certificate.Export(X509ContentType.Cert));
        return certificate;
    }

    /// <summary>Reads the public part (DER) from each of the folders that have it. Damaged files are skipped.</summary>
    public static List<byte[]> FindPublic(IEnumerable<string> folders)
    {
        var found = new List<byte[]>();
        foreach (var path in folders.Select(static folder => Path.Combine(folder, PublicFile)).Where(File.Exists))
        {
            try
            {
                using var certificate = X509CertificateLoader.LoadCertificateFromFile(path);
                found.Add(certificate.RawData);
            }
            catch (Exception e) when (e is CryptographicException or IOException or UnauthorizedAccessException)
            {
                Log.Warning($"{path} can't be read: {e.Message}");
            }
        }
        return found;
    }

    /// <summary>Opens the public file for this process alone: servers that are started together for the first time would otherwise make a
    /// key each.</summary>
    private static FileStream OpenPublicFile(string path)
    {
        for (var start = Stopwatch.StartNew(); ; Thread.Sleep(_lockInterval))
        {
            try
            {
                return new FileStream(path, FileMode.OpenOrCreate, FileAccess.Write, FileShare.None);
            }
            catch (IOException) when (start.Elapsed < _lockTimeout)
            {
            }
        }
    }

    /// <summary>Returns null when the file is damaged.</summary>
    private static X509Certificate2? Read(byte[] file)
    {
        try
        {
            return X509CertificateLoader.LoadPkcs12(Convert.FromBase64String((string)Json.Parse(file)!["texts"]![Key]!), null);
        }
        catch (Exception)
        {
            // Damaged content can cause any exception.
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
