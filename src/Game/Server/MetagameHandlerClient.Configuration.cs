using System.Collections;
using System.Security.Cryptography;
using System.Text.Json;
using System.Text.Json.Nodes;
using Duskroll.Core.Saves;
using Duskroll.Engine.Storage;
using Duskroll.Engine.Web;
using Duskroll.Players.Records;
using Duskroll.Server.Routes;

namespace Duskroll.Server;

/// <summary>Downloads the server's configuration. It is identified by its hash, and only downloaded when it differs from both the built-in
/// and the cached one.</summary>
public sealed partial class MetagameHandlerClient
{
    /// <summary>The hash that stands for the game's own data, unchanged.</summary>
    public const string InstalledHash = "installed";

    private const string HashKey = "MetagameSumSaveKey2";
    private const string CacheKey = "configuration";
    private const int LengthOfPassPhrase = 7;
    private const int MaxHashLength = 128;
    private const int NotModified = 304;

    /// <summary>Hash of the configuration that the game's data match now.</summary>
    public string? BuiltInHash { get; set; }

    private string CachedHash => Host.Get<Preferences>().GetText(HashKey);

    /// <summary>Encrypts the cached configuration. Created once per device; when it is lost, the configuration is downloaded
    /// again.</summary>
    private string PassPhrase
    {
        get
        {
            var credentials = Host.Get<ProtectedStore>();
            if (credentials.Get(CacheKey) is not { } phrase)
                credentials.Set(CacheKey, phrase = RandomNumberGenerator.GetString("abcdefghijklmnopqrstuvwxyz", LengthOfPassPhrase));
            return phrase;
        }
    }

    /// <summary>Returns the configuration to apply, or an empty file when the game's data are up to date. Fails when none can be
    /// downloaded.</summary>
    public NetworkCoroutineTask<MetagameFile> GetMetagameInfo(AppEnvironment env) =>
        this.StartNetworkTask<MetagameFile>(GetMetagameInfoTask(env));

    /// <summary>Marks the downloaded configuration as applied, so that it isn't downloaded again.</summary>
    public void ConfirmConfiguration() => BuiltInHash = _serverMetagameHash;

    /// <summary>Rejects hashes that aren't plain file names, since the hash becomes part of a path and a URL.</summary>
    private static string Checked(string? hash) =>
        hash is { Length: > 0 and <= MaxHashLength } && hash.All(sign => char.IsAsciiLetterOrDigit(sign) || sign is '-' or '_')
            ? hash
            : throw new InvalidDataException("The server's configuration has no sound hash");

    private IEnumerator GetMetagameInfoTask(AppEnvironment env)
    {
        if (_serverMetagameHash == "")
        {
            var asked = Ask(
                MetagameHandler.GetMetadataHash, Hold.Nothing,
                () => CreateMessage(),
                reply => Member<string?>(reply, "shasum"));
            yield return asked;
            if (asked.Exception != null)
                asked.Rethrow();
            _serverMetagameHash = asked.Result ?? throw new InvalidOperationException("[Metagame] Failed to get the metagame hash");
        }
        if (_serverMetagameHash == BuiltInHash)
            yield return new MetagameFile();
        if (ReadCache(Checked(_serverMetagameHash)) is { } kept)
            yield return new MetagameFile { metagame = kept, requiresInject = true };

        var text = "";
        if (env.MetagameRepositoryUrl != "")
        {
            using var download = new WebRequest(env.MetagameRepositoryUrl + _serverMetagameHash).Send();
            yield return download;
            if (download is { IsNetworkError: false, StatusCode: (>= 200 and < 300) or NotModified })
                text = download.Text;
            else
                Log.Warning($"Downloading the configuration failed: {(download.IsNetworkError ? download.Error : download.StatusCode)}");
        }
        if (text == "")
        {
            using var backup = new WebRequest(BuildMetagameServerHttpUrl("/metadata")).Send();
            yield return backup;
            if (backup is not { IsNetworkError: false, StatusCode: 200 })
                throw new InvalidOperationException("[Metagame] backup download also failed");
            text = backup.Text;
        }
        yield return new MetagameFile { metagame = Parse(text), requiresInject = true };
    }

    /// <summary>Parses and caches a downloaded configuration. If the document contains its own hash, that one is used.</summary>
    private Metagame Parse(string text)
    {
        var document = Json.Parse(text) as JsonObject ?? throw new InvalidDataException("The server's configuration is no object");
        var hash = _serverMetagameHash;
        if (document.ContainsKey("shasum"))
        {
            hash = Checked(Json.Read<string>(document["shasum"]));
            document = document["metagameJson"] as JsonObject ?? throw new InvalidDataException("The server's configuration is missing");
        }
        var configuration = Json.Read<Metagame>(document)!;
        _serverMetagameHash = hash;
        WriteCache(hash, Json.Text(document));
        return configuration;
    }

    /// <summary>Returns null when the cached configuration is missing or damaged: it is downloaded again then.</summary>
    private Metagame? ReadCache(string hash)
    {
        if (CachedHash != hash || !FileOf(hash).Exists)
            return null;
        try
        {
            return Json.Parse(FileOf(hash).Read(PassPhrase)) is JsonObject document ? Json.Read<Metagame>(document) : null;
        }
        catch (Exception e) when (e is CryptographicException or JsonException or InvalidCastException or IOException
            or UnauthorizedAccessException)
        {
            Log.Warning($"Reading the cached configuration failed: {e.Message}");
            return null;
        }
    }

    private void WriteCache(string hash, string document)
    {
        try
        {
            if (FileOf(CachedHash) is { Exists: true } former)
                former.Delete();
            Host.Get<Preferences>().Set(HashKey, hash);
            FileOf(hash).Write(PassPhrase, document);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"Caching the configuration failed: {e.Message}");
        }
    }

    private SaveFile FileOf(string hash) => new(hash, Host.Get<CacheFolder>().Path);
}
