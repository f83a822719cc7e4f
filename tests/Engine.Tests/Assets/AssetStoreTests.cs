/*
 * Checks which source the asset store reads from, what it keeps, and what it hands out when a file
 * is missing or damaged. Files serves as a source in memory that maps full file names to text. The
 * tests open such sources, load by short name, and count the log lines to see that a failure is
 * reported once.
 */
using System.Text;
using Duskroll.Engine.Animation;
using Duskroll.Engine.Assets;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Models;
using Duskroll.Engine.Sound;

namespace Duskroll.Engine.Tests.Assets;

public sealed class AssetStoreTests : HostTest
{
    private readonly AssetStore _store = new();

    [Fact]
    public void AMissingAssetShowsAStandInAndOneLogLine()
    {
        // The text joins asset name and file content, so the result shows which source was read.
        // An empty file throws and so plays the damaged one.
        _store.Register(new AssetKind<StringBuilder>
        {
            Folder = "signs/",
            Endings = [".a", ".b"],
            Load = (name, file) => file.Length > 0 ? new StringBuilder(name + Encoding.UTF8.GetString(file)) : throw new FormatException(),
            StandIn = () => new StringBuilder("?"),
            LoadsApart = true,
        });
        var (old, patch) = (new Files { ["signs/stop.b"] = "-old", ["signs/broken.a"] = "" }, new Files { ["signs/stop.b"] = "-new" });
        _store.Open(old);
        _store.Open(patch);
        // Both sources have this file, and the one opened last wins.
        var stop = _store.Load<StringBuilder>("stop");
        Assert.Equal("stop-new", stop.ToString());
        Assert.Same(stop, _store.Load<StringBuilder>("stop"));
        // The test still holds this object, so the store must go on giving out the same one.
        _store.ForgetUnused();
        Assert.Same(stop, _store.Load<StringBuilder>("stop"));
        // Closing a source also ends the use of what was loaded from it: the next load reads the
        // older file.
        _store.Close(patch);
        stop = _store.Load<StringBuilder>("stop");
        Assert.Equal("stop-old", stop.ToString());

        Assert.Equal("?", _store.Load<StringBuilder>("gone").ToString());
        Assert.Equal("?", _store.Load<StringBuilder>("gone").ToString());
        Assert.Equal("Warning: There is no StringBuilder 'gone'", Assert.Single(Logged));
        Assert.Equal("?", _store.Load<StringBuilder>("broken").ToString());
        Assert.Equal(2, Logged.Count);

        var later = _store.LoadLater<StringBuilder>("broken");
        FramesUntil(() => later.IsDone);
        Assert.Null(later.Asset);
        Assert.Same(stop, _store.LoadLater<StringBuilder>("stop").Asset);
    }

    /// <summary>
    /// The cases are no files at all, empty files, and text that is valid JSON but has an array at
    /// the top.
    /// </summary>
    [Theory]
    [InlineData(null)]
    [InlineData("")]
    [InlineData("[1, 2]")]
    public void WhateverIsMissingOrDamagedHasAStandIn(string? content)
    {
        var files = new Files();
        foreach (var file in content == null
            ? []
            : new[] { "textures/x.png", "sounds/x.json", "data/models/x.json", "curves/x.json", "pictures/x.svg" })
            files[file] = content!;
        _store.Open(files);
        // The second round must add no log lines: five kinds fail, and five lines are expected
        // after both.
        for (var i = 0; i < 2; i++)
        {
            Assert.Same(Textures.Missing, _store.Load<Texture>("x"));
            Assert.Contains(_store.Load<AudioClip>("sounds/x").Samples, s => s != 0);
            Host.Get<ModelKit>().MakeTank(_store.Load<TankDesign>("x"));
            Assert.Equal(1, _store.Load<Curve>("x").At(1));
            Assert.Equal(Picture.Missing.Width, _store.Load<Picture>("x").Width);
        }
        Assert.Equal(5, Logged.Count);
    }

    private sealed class Files : Dictionary<string, string>, IAssetSource
    {
        public string Name => "files";

        public bool Has(string file) => ContainsKey(file);

        public byte[]? Read(string file) => TryGetValue(file, out var text) ? Encoding.UTF8.GetBytes(text) : null;
    }
}
