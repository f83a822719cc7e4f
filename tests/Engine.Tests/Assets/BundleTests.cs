/*
 * Checks the way of a bundle from writing and measuring through opening, caching and downloading.
 * Pack builds a small bundle in memory and returns the hash and checksum that the other calls are
 * given to compare with. The tests then cut, alter or mislabel those bytes and expect a refusal,
 * with files going into the test's own Folder.
 */
using System.Text;
using Duskroll.Engine.Assets;
using Duskroll.Engine.Tests.Web;
using Duskroll.Engine.Web;

namespace Duskroll.Engine.Tests.Assets;

public sealed class BundleTests : HostTest
{
    [Fact]
    public void ABundleIsReadBackAndADamagedOneRefused()
    {
        var (bytes, hash, crc) = Pack("Gnat", "light");
        // Packing the same content twice must give the same hash and checksum, so nothing that
        // varies between runs may get into the archive.
        Assert.Equal((hash, crc), Bundle.Measure(new MemoryStream(Pack("Gnat", "light").Bytes)));
        var path = Path.Combine(Folder, "gnat");
        File.WriteAllBytes(path, bytes);
        using (var bundle = Bundle.Open(path, crc)!)
        {
            Assert.Equal(("Gnat", "TankVisuals/Gnat"), (bundle.Name, Assert.Single(bundle.Manifest.templates)));
            Assert.Equal("light", Encoding.UTF8.GetString(bundle.Read("models/tank.json")!));
            Assert.Null(bundle.Read("../models/tank.json"));
        }
        // Three refusals follow, each with one log line: a checksum that is off by one, an archive
        // without its last 20 bytes, and a path with no file. The last two pass no checksum, so
        // opening itself has to fail.
        Assert.Null(Bundle.Open(path, crc + 1));
        File.WriteAllBytes(path, bytes[..^20]);
        Assert.Null(Bundle.Open(path));
        Assert.Null(Bundle.Open(path + "?"));
        Assert.Equal("Warning: The bundle gnat can't be opened: its checksum is wrong", Logged[0]);
        Assert.Equal(3, Logged.Count);
    }

    [Fact]
    public void WhatWasNotUsedLongestLeavesTheCacheFirst()
    {
        var cache = new BundleCache(Folder, Time);
        for (var i = 0; i < 4; i++)
        {
            var file = cache.NewFile();
            File.WriteAllBytes(file, new byte[100]);
            cache.Keep(file, $"https://assets.example/tanks/{i}", "v1");
            Time.Advance(1);
        }
        // File 0 was the oldest and is now the newest. A limit of 250 has room for two files of
        // 100 bytes, so 1 and 2 go while 0 and 3 stay.
        cache.MarkUsed("0", "v1");
        cache.Limit = 250;
        // An entry is found by the last part of its address and its version, whatever comes
        // before.
        Assert.Equal([true, false, false, true], Enumerable.Range(0, 4).Select(i => cache.Has($"elsewhere/{i}", "v1")));
        Assert.False(cache.Has("0", "v2"));
        // Even a limit below the size of one file leaves the file used last.
        cache.Limit = 10;
        Assert.Equal(100, cache.Size);
        Assert.True(cache.Has("0", "v1"));
        Assert.False(cache.Has("..", ".."));
    }

    [Fact]
    public void ADownloadIsKeptOnlyWhenItIsTheBundleThatWasAskedFor()
    {
        Host.Put(new BundleCache(Folder, Time));
        var (bytes, hash, crc) = Pack("Gnat", "light");
        // Latin-1 maps each byte to one character and back, so the archive survives as a string.
        var content = Encoding.Latin1.GetString(bytes);
        var header = $"HTTP/1.1 200 OK\r\nContent-Length: {bytes.Length}\r\n\r\n";
        // The first answer breaks off after 50 bytes. The second has the announced length, as both
        // words have eight letters, so only its content gives it away. The third is whole.
        using var server = new ScriptedServer(header + content[..50], header + content.Replace("manifest", "manifold"), header + content);

        Assert.Null(Fetch().Handler.Bundle);
        var damaged = Fetch();
        Assert.Equal("The bundle gnat is damaged or another one", damaged.Request.Error);
        Assert.Empty(Directory.GetFiles(Folder));
        var whole = Fetch();
        Assert.Equal((true, "Gnat"), (whole.Request.IsSuccess, whole.Handler.Bundle!.Name));
        whole.Handler.Bundle.Dispose();

        // The cache answers this time: no bytes are downloaded, and the server still counts three
        // requests.
        var cached = Fetch();
        Assert.Equal((true, "Gnat", 0), (cached.Handler.IsCached, cached.Handler.Bundle!.Name, cached.Request.DownloadedBytes));
        Assert.Equal(3, server.Requests.Count);

        (WebRequest Request, BundleDownload Handler) Fetch()
        {
            var handler = new BundleDownload("gnat", hash, crc);
            var request = new WebRequest(server.Address + "gnat", handler).Send();
            FramesUntil(() => request.IsDone);
            return (request, handler);
        }
    }

    [Fact]
    public void ALengthThatAFileOnlyAnnouncesTakesNoMemory()
    {
        var bytes = Pack("gnat", "{}").Bytes;
        // The directory at the end of the archive stores each file's length 24 bytes after the entry's signature.
        for (var i = 0; i < bytes.Length - 28; i++)
        {
            // The entry's name starts after 46 fixed bytes. It is looked at only once the
            // signature matches, since near the end of the array that slice would be out of range.
            if (bytes.AsSpan(i).StartsWith((ReadOnlySpan<byte>)[0x50, 0x4B, 1, 2]) && bytes.AsSpan(i + 46).StartsWith("models"u8))
                System.Buffers.Binary.BinaryPrimitives.WriteUInt32LittleEndian(bytes.AsSpan(i + 24), 0x7FFF_FFFE);
        }
        using var bundle = Bundle.Open(bytes)!;
        var before = GC.GetAllocatedBytesForCurrentThread();
        // Reading may fail or not; only the memory counts, which must stay far below the 2 GB
        // announced.
        Record.Exception(() => bundle.Read("models/tank.json"));
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 10_000_000);
    }

    private static (byte[] Bytes, string Hash, uint Crc) Pack(string name, string model)
    {
        var stream = new MemoryStream();
        var manifest = new BundleManifest { name = name, templates = [$"TankVisuals/{name}"] };
        Bundle.Write(stream, manifest, new Dictionary<string, byte[]> { ["models/tank.json"] = Encoding.UTF8.GetBytes(model) });
        // Writing leaves the position at the end, and measuring has to start at the beginning.
        stream.Position = 0;
        var (hash, crc) = Bundle.Measure(stream);
        return (stream.ToArray(), hash, crc);
    }
}
