/*
 * Starts the parts of a local server on damaged, foreign or contested resources and checks what
 * they do to them. Databases and keys lie in the test's own Folder, and ports are taken from the
 * system, so the tests don't depend on what the machine holds. A failed start has to be an
 * IOException whose message names the path or port, and it must leave the existing data as it was.
 * The key tests compare public keys, since those are what a game recognises a server by.
 */
using System.Globalization;
using System.Net;
using System.Security.Cryptography.X509Certificates;
using System.Threading;
using System.Threading.Tasks;
using Duskroll.Engine.Tests;
using Duskroll.LocalServer;
using Duskroll.LocalServer.Accounts;
using Duskroll.LocalServer.Chat;
using Duskroll.LocalServer.Http;
using Microsoft.Data.Sqlite;
using Task = System.Threading.Tasks.Task;

namespace Duskroll.Tests.Accounts;

/// <summary>Errors that keep a server from starting name the file or the port.</summary>
public sealed class ServerStartTests : HostTest
{
    /// <summary>
    /// The second case has tables called accounts and messages, but with other columns, so table
    /// names alone don't prove that a database belongs to the server.
    /// </summary>
    [Theory]
    [InlineData("CREATE TABLE films (title TEXT)")]
    [InlineData("CREATE TABLE accounts (id INTEGER PRIMARY KEY, name TEXT); CREATE TABLE messages (number INTEGER, sender TEXT)")]
    public void ADatabaseOfAnotherProgramStaysAsItIs(string tables)
    {
        var path = Path.Combine(Folder, "taken.db");
        // Without pooling, the file is closed together with the connection. A pooled one could
        // keep it open while its bytes are read and compared.
        using (var connection = new SqliteConnection($"Data Source={path};Pooling=False"))
        {
            connection.Open();
            using var command = connection.CreateCommand();
            command.CommandText = tables;
            command.ExecuteNonQuery();
        }
        var before = File.ReadAllBytes(path);
        // Dispose runs only if the constructor wrongly succeeds, and then frees the file.
        Assert.Contains(path, Assert.Throws<IOException>(() => new AccountFile(path).Dispose()).Message);
        Assert.Contains(path, Assert.Throws<IOException>(() => new ChatHistory(path, TimeProvider.System).Dispose()).Message);
        Assert.Equal(before, File.ReadAllBytes(path));
        // The pattern would also find a journal such as taken.db-wal, so a refused database gets
        // no files beside it either.
        Assert.Equal([path], Directory.GetFiles(Folder, "taken.db*"));
    }

    /// <summary>An Arabic minus sign begins with a mark that SQL doesn't know.</summary>
    [Fact]
    public void ADatabaseOpensInAnyCulture()
    {
        var usual = CultureInfo.CurrentCulture;
        try
        {
            CultureInfo.CurrentCulture = CultureInfo.GetCultureInfo("ar-SA");
            new AccountFile(Path.Combine(Folder, "accounts.db")).Dispose();
            new ChatHistory(Path.Combine(Folder, "chat.db"), TimeProvider.System).Dispose();
        }
        finally
        {
            CultureInfo.CurrentCulture = usual;
        }
    }

    /// <summary>Games recognise the server by its key. A damaged one comes from its copy, and is never replaced by a new one.</summary>
    [Fact]
    public void NoDamageGivesTheServerANewKey()
    {
        // The order counts: Open creates the key file, which the next line reads.
        var (path, key) = (Path.Combine(Folder, "server-key.json"), Open());
        var backup = File.ReadAllText(path);
        // Changes a letter of the encoded key and leaves the rest of the file as it is.
        var damaged = backup.Replace("MII", "MIJ", StringComparison.Ordinal);
        File.WriteAllText(path, damaged);
        Assert.Equal(key, Open());
        // With the copy damaged as well, nothing is left to restore the key from, and the start
        // has to fail.
        foreach (var file in (string[])[path, path + ".last"])
            File.WriteAllText(file, damaged);
        // Started twice, because the first failure must not clear the way for a new key at the
        // second start.
        for (var starts = 0; starts < 2; starts++)
            Assert.Contains(path, Assert.Throws<IOException>(Open).Message);
        File.WriteAllText(path, backup);
        Assert.Equal(key, Open());

        string Open()
        {
            using var certificate = ServerCertificate.Open(Folder);
            return certificate.GetPublicKeyString();
        }
    }

    /// <summary>Each server may have a process of its own, and friends are given one public file.</summary>
    [Fact]
    public void ServersThatStartTogetherHaveOneKey()
    {
        // The barrier lets go when all eight have arrived, so they look for a key in the same
        // empty folder at nearly the same time.
        const int Servers = 8;
        var (folder, start) = (Folder, new Barrier(Servers));
        // LongRunning asks for a thread for each, as eight blocked pool threads might be slow to
        // gather. The query is lazy: WhenAll starts the tasks by enumerating it, and a second
        // enumeration would start eight more.
        var servers = Enumerable.Range(0, Servers).Select(_ => Task.Factory.StartNew(() =>
        {
            start.SignalAndWait();
            using var certificate = ServerCertificate.Open(folder);
            return certificate.GetPublicKeyString();
        }, default, TaskCreationOptions.LongRunning, TaskScheduler.Default));
        var keys = Task.WhenAll(servers).GetAwaiter().GetResult();
        using var known = X509CertificateLoader.LoadCertificateFromFile(Path.Combine(folder, ServerCertificate.PublicFile));
        // All the keys are equal, and the public file holds that same key.
        Assert.Equal(known.GetPublicKeyString(), Assert.Single(keys.Distinct()));
    }

    /// <summary>
    /// A folder with an unreadable public file and one that doesn't exist are passed over, and the
    /// others are returned in the order of the folders.
    /// </summary>
    [Fact]
    public void AGameKnowsTheServersOfAllItsFolders()
    {
        string[] folders = [.. new[] { "damaged", "missing", "home", "friend" }.Select(name => Path.Combine(Folder, name))];
        Directory.CreateDirectory(folders[0]);
        File.WriteAllText(Path.Combine(folders[0], ServerCertificate.PublicFile), "<html>Not found</html>");
        using var home = ServerCertificate.Open(folders[2]);
        using var friend = ServerCertificate.Open(folders[3]);
        Assert.Equal([home.RawData, friend.RawData], ServerCertificate.FindPublic(folders));
    }

    /// <summary>Open servers refuse a game of their machine that doesn't use TLS.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AGameLearnsWhetherTheServersOfItsMachineAreOpen(bool isOpen)
    {
        // Port 0 lets the system choose a free port, which is then read from the endpoint.
        using var listener = TcpPort.Listen(0, isOpen);
        Assert.Equal(isOpen, RemoteServers.AreOpen(((IPEndPoint)listener.LocalEndpoint).Port));
    }

    [Fact]
    public void ATakenPortIsNamed()
    {
        using var first = new HttpHost(TimeProvider.System);
        var port = new Uri(first.Address).Port;
        Action[] others =
        [
            () => new HttpHost(TimeProvider.System, port).Dispose(),
            () => new Connector(static _ => throw new InvalidOperationException(), TimeProvider.System, port).Dispose(),
            () => new ChatListener(port, null, TimeProvider.System).Dispose(),
        ];
        // The space after the number matters: without it, port 5000 would also be found in a
        // message about port 50001.
        Assert.All(others, other => Assert.Contains($"Port {port} ", Assert.Throws<IOException>(other).Message));
    }
}
