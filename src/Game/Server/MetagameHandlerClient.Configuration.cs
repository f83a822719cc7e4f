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

/// <summary>The server's configuration, which is written over the game's data. It is known by its hash, and downloaded only when it
/// is neither the one that the game brings along nor the last one that was downloaded.</summary>
public sealed partial class MetagameHandlerClient
{
    /// <summary>Stands for the data as they are installed.</summary>
    public const string InstalledHash = "installed";

    private const string HashKey = "MetagameSumSaveKey2";
    private const string CacheKey = "configuration";
    private const int LengthOfPassPhrase = 7;
    private const int LongestHash = 128;
    private const int NotModified = 304;

    /// <summary>The hash of the configuration that the game's data are like: made from it, or changed by it since.</summary>
    public string? BuiltInHash { get; set; }

    private string KeptHash => Host.Get<Preferences>().GetText(HashKey);

    /// <summary>This device's own, made when it is first needed: who loses it downloads once more.</summary>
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

    /// <summary>What is to be written over the game's data, if anything. The task fails when the configuration can't be had.</summary>
    public NetworkCoroutineTask<MetagameFile> GetMetagameInfo(AppEnvironment env) =>
        this.StartNetworkTask<MetagameFile>(GetMetagameInfoTask(env));

    /// <summary>What was fetched last is in force now, and needn't be fetched again.</summary>
    public void ConfirmConfiguration() => BuiltInHash = _serverMetagameHash;

    /// <summary>The hash names a file: only what can't lead anywhere else passes.</summary>
    private static string Checked(string? hash) =>
        hash is { Length: > 0 and <= LongestHash } && hash.All(sign => char.IsAsciiLetterOrDigit(sign) || sign is '-' or '_')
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
                Log.Warning($"The content host has no configuration: {(download.IsNetworkError ? download.Error : download.StatusCode)}");
        }
        if (text == "")
        {
            using var backup = new WebRequest(BuildMetagameServerHttpUrl("/metadata")).Send();
            yield return backup;
            if (backup is not { IsNetworkError: false, StatusCode: 200 })
                throw new InvalidOperationException("[Metagame] backup download also failed");
            text = backup.Text;
        }
        yield return new MetagameFile { metagame = Take(text), requiresInject = true };
    }

    /// <summary>A document may come with its hash around it, which then counts.</summary>
    private Metagame Take(string text)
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

    /// <summary>Whatever is wrong with the kept one, another can be downloaded.</summary>
    private Metagame? ReadCache(string hash)
    {
        if (KeptHash != hash || !FileOf(hash).Exists)
            return null;
        try
        {
            return Json.Parse(FileOf(hash).Read(PassPhrase)) is JsonObject document ? Json.Read<Metagame>(document) : null;
        }
        catch (Exception e) when (e is CryptographicException or JsonException or InvalidCastException or IOException
            or UnauthorizedAccessException)
        {
            Log.Warning($"The kept configuration can't be read: {e.Message}");
            return null;
        }
    }

    private void WriteCache(string hash, string document)
    {
        var preferences = Host.Get<Preferences>();
        try
        {
            if (FileOf(KeptHash) is { Exists: true } former)
                former.Delete();
            preferences.Set(HashKey, hash);
            preferences.Save();
            FileOf(hash).Write(PassPhrase, document);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The configuration can't be kept: {e.Message}");
        }
    }

    private SaveFile FileOf(string hash) => new(hash, Host.Get<CacheFolder>().Path);
}
