/*
 * Follows the configuration through its three sources and records which documents are requested
 * over HTTP. The greeting names a hash; the client looks for it in the cache folder, then on the
 * content host if the environment has one, and finally asks the account server for metadata. Tests
 * change the greeting, documents or cache file, call Fetch, and compare Asked and Files with what
 * they expect.
 */
using System.IO.Compression;
using System.Text;
using Duskroll.Engine.Storage;
using Duskroll.LocalServer.Http;
using Duskroll.Players.Records;
using Duskroll.Server;
using Duskroll.Server.Routes;
using Microsoft.AspNetCore.Http;

namespace Duskroll.Tests.Server;

/// <summary>Sources of the server's configuration: the cache, the content host, and the account server itself.</summary>
public sealed class ConfigurationTests : ServerTest
{
    private readonly HttpHost _http = new(TimeProvider.System);
    /// <summary>
    /// Keyed by document name. A request for a name that isn't here throws in Send, so each test
    /// has to enter what it expects to be fetched.
    /// </summary>
    private readonly Dictionary<string, (int Status, string Text)> _documents = [];
    private readonly Waited<string> _asked = [];

    public ConfigurationTests()
    {
        var address = new Uri(_http.Address);
        (Greeting["httpHost"], Greeting["httpPort"], Greeting["metagameHash"]) = (address.Host, address.Port, "h1");
        Host.Put(new CacheFolder(Folder));
        _http.Map("/metadata", (context, _) => Send(context, "metadata"));
        _http.Map("/config", Send);
        // This document wraps the configuration together with its hash, which has to match the
        // greeting's h1. Documents from the content host are the bare configuration.
        _documents["metadata"] = (200, """{"shasum":"h1","metagameJson":{"game":{"note":"maxEnergy"}}}""");
    }

    /// <summary>
    /// Reading this empties the record, so each use shows only the requests since the last one. An
    /// empty string means that nothing was fetched.
    /// </summary>
    private string Asked => string.Join(' ', Enumerable.Range(0, _asked.Count).Select(_ => _asked.Take()));

    private string[] Files => [.. Directory.GetFiles(Folder).Select(Path.GetFileName).OfType<string>()];

    public override void Dispose()
    {
        _http.Dispose();
        base.Dispose();
    }

    [Fact]
    public void OneDownloadLastsUntilTheServerHasAnother()
    {
        Assert.NotNull(Fetch().metagame!.game);
        Assert.Equal("metadata", Asked);
        Assert.True(Fetch().requiresInject);
        Assert.Equal("", Asked);
        Assert.Equal(["h1"], Files);
        // The note from the configuration must not be readable in the file, which is written with
        // a pass phrase.
        Assert.DoesNotContain("maxEnergy", File.ReadAllText(Path.Combine(Folder, "h1")));

        Greeting["metagameHash"] = "h2";
        _documents["h2"] = (200, "{}");
        UseContentHost();
        Fetch();
        Assert.Equal("h2", Asked);
        // The file for h1 is gone: a new configuration replaces the old one instead of piling up
        // beside it.
        Assert.Equal(["h2"], Files);

        // When the server's hash equals the built-in one, there is nothing to load or inject, even
        // though h2 is in the cache.
        Client.BuiltInHash = "h2";
        var none = Fetch();
        Assert.Null(none.metagame);
        Assert.False(none.requiresInject);
    }

    /// <summary>A corrupted file, one with another pass phrase, one that isn't a configuration, and a missing one.</summary>
    [Theory]
    [InlineData("spoiled")]
    [InlineData("other phrase")]
    [InlineData("no object")]
    [InlineData("gone")]
    public void ACacheThatIsNoGoodCountsAsNone(string fault)
    {
        Fetch();
        // In the case of another phrase the file stays intact but the stored phrase no longer
        // opens it. In the case of no object the right phrase is used, so only the content, an
        // array, is at fault.
        var (file, store) = (Path.Combine(Folder, "h1"), Host.Get<ProtectedStore>());
        if (fault == "spoiled")
            File.WriteAllText(file, "?");
        else if (fault == "gone")
            File.Delete(file);
        else if (fault == "no object")
            new Duskroll.Core.Saves.SaveFile("h1", Folder).Write(store.Get("configuration")!, "[1]");
        else
            store.Set("configuration", "another");
        // Clears the record of the first download, so that the same word below proves a second
        // one.
        Assert.Equal("metadata", Asked);
        Assert.NotNull(Fetch().metagame!.game);
        Assert.Equal("metadata", Asked);
        Assert.True(Fetch().requiresInject);
        Assert.Equal("", Asked);
    }

    [Theory]
    [InlineData(404, "", "h1 metadata")]
    [InlineData(200, "", "h1 metadata")]
    [InlineData(200, "{}", "h1")]
    public void TheServerItselfHelpsOutWhenTheContentHostCannot(int status, string text, string asked)
    {
        UseContentHost();
        _documents["h1"] = (status, text);
        Assert.True(Fetch().requiresInject);
        Assert.Equal(asked, Asked);
    }

    [Theory]
    [InlineData("h1", 500, "{}")]
    [InlineData("h1", 204, "")]
    [InlineData("h1", 200, "[]")]
    [InlineData("h1", 200, """{"shasum":"../x","metagameJson":{}}""")]
    [InlineData("../../preferences", 200, "{}")]
    [InlineData("", 200, "{}")]
    public void WithoutASoundConfigurationTheAttemptFailsAndNothingIsWritten(string hash, int status, string text)
    {
        Greeting["metagameHash"] = hash;
        // An empty hash in the greeting could otherwise be made good by asking for it over this
        // route.
        Answer(MetagameHandler.GetMetadataHash, """{"code":500}""");
        _documents["metadata"] = (status, text);
        Assert.ThrowsAny<Exception>(Fetch);
        Assert.Empty(Files);
    }

    private MetagameFile Fetch()
    {
        // Connects each time, since the hash comes with the greeting and a changed one would
        // otherwise go unnoticed.
        Assert.Equal(ConnectionResult.Success, Result(Client.Connect(App.Env)));
        return Result(Client.GetMetagameInfo(App.Env));
    }

    private void UseContentHost() =>
        App.UseEnvironment(new AppEnvironment { _url = "127.0.0.1", _port = Server.Port, _metagameUrl = _http.Address + "config/" });

    private async System.Threading.Tasks.Task Send(HttpContext context, string document)
    {
        // Recorded before anything can fail, so refused requests such as the 404 count too.
        _asked.Add(document);
        Assert.Contains("gzip", context.Request.Headers.AcceptEncoding.ToString());
        var (status, text) = _documents[document];
        context.Response.StatusCode = status;
        // A 204 answer must not carry a body.
        if (status == 204)
            return;
        context.Response.Headers.ContentEncoding = "gzip";
        await using var zipped = new GZipStream(context.Response.Body, CompressionLevel.Fastest);
        await zipped.WriteAsync(Encoding.UTF8.GetBytes(text));
    }
}
