/*
 * Checks what is kept on disk: trees of values in their compact form, documents with a version and
 * a backup, the checksum and cipher of the stream beneath them, and text files locked by a pass
 * phrase. A tree is wrapped in a document, which is turned into bytes or saved under a path with
 * an optional key. Each test gets its own temporary folder, which is deleted after it.
 */
using System.Security.Cryptography;
using System.Text;
using Duskroll.Core.Saves;
using Duskroll.Core.Unused.Saves;

namespace Duskroll.Tests.Core;

public sealed class SaveTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("duskroll-saves").FullName;

    /// <summary>
    /// Has no extension: saving adds ".bin", and ".bin.bkp" for the backup. Within this class the
    /// property hides the Path class of System.IO.
    /// </summary>
    private string Path => _folder + "/save";

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    [Fact]
    public void ATreeHasItsCompactForm()
    {
        var tree = new SaveObject { ["a"] = true, ["b"] = new SaveArray { 1 }, ["c"] = new SaveObject { ["a"] = "x" } };
        // Compares the bytes themselves, because a round trip would still succeed if writer and
        // reader changed together.
        Assert.Equal(
            "03000000" + "01610501" + "016202" + "01000000" + "04000000000000F03F" + "016301" + "01000000" + "0224300301" + "78",
            Convert.ToHexString(Convert.FromBase64String(tree.ToBase64String())));
        var read = SaveObject.FromBase64String(tree.ToBase64String())!;
        Assert.Equal(["a", "b", "c"], read.Select(e => e.Key));
        Assert.Equal("x", (string)((SaveObject)read["c"]!)["a"]);
        // A value read as another kind gives the default of that kind: true becomes 0 here, not 1.
        Assert.Equal(0, (int)read["a"]);
        Assert.Null(SaveObject.FromBase64String(""));
    }

    [Fact]
    public void KeysAreWrittenOnceAndTextsInFull()
    {
        // The key "$x" occurs at two depths, and the keys begin with a sign that the compact form
        // uses itself. They must come back unchanged.
        var tree = new SaveObject
        {
            ["$-1"] = "$x", ["$x"] = new string('ü', 64), ["deep"] = new SaveArray { new SaveObject { ["$x"] = 1L << 53 } },
        };
        var read = new SaveDocument(5, tree);
        read = SaveDocument.FromRawBytes(read.ToRawBytes());
        Assert.Equal(5, read.Version);
        Assert.Equal(["$-1", "$x", "deep"], read.Root.Select(e => e.Key));
        // Up to 2^53 a double holds each whole number exactly, so this is the last value before
        // gaps begin.
        Assert.Equal(1L << 53, (long)((SaveObject)((SaveArray)read.Root["deep"]!)[0])["$x"]);
        Assert.Throws<ArgumentNullException>(() => tree["none"] = null);
    }

    [Fact]
    public void ADocumentThatIsDeeperThanTheStackIsRefused()
    {
        // An array in an array, a million levels deep.
        byte[] nested = [.. Enumerable.Repeat(new byte[] { 1, 0, 0, 0, (byte)SaveValueType.Array }, 1_000_000).SelectMany(b => b)];
        // The reader has to give up with an exception before the stack runs out, since .NET cannot
        // catch a stack overflow and would end the process.
        Assert.Throws<InvalidDataException>(
            () => SaveDocument.FromRawBytes([0, 0, 0, 0, 1, 0, 0, 0, 1, (byte)'a', (byte)SaveValueType.Array, .. nested]));
    }

    [Fact]
    public void TimesAndVectorsComeBackToTheMillisecond()
    {
        var date = new DateTime(2026, 5, 17, 23, 59, 58, 997, DateTimeKind.Utc);
        var span = -new TimeSpan(3, 4, 5, 6, 7);
        // The 17 ticks are 1.7 microseconds. Saving cuts them off, so the date comes back with
        // whole milliseconds.
        Assert.Equal(date, SaveUtils.LoadDateTime(SaveUtils.SaveDateTime(date.AddTicks(17)), default));
        Assert.Equal(date, SaveUtils.LoadDateTime(null, date));
        Assert.Equal(span, SaveUtils.LoadTimeSpan(SaveUtils.SaveTimeSpan(span)));
        // A plain number is taken as ticks.
        Assert.Equal(TimeSpan.FromTicks(70), SaveUtils.LoadTimeSpan(70));
        Assert.Equal(new Vector3(1, -2, 0.5f), SaveUtils.LoadVector3(SaveUtils.SaveVector3(new Vector3(1, -2, 0.5f))));
        Assert.Equal(DayOfWeek.Friday, SaveUtils.LoadEnum<DayOfWeek>(SaveUtils.SaveEnum(DayOfWeek.Friday)));
        // A bare number is not accepted as an enum: the result is the default, Sunday, and not
        // Wednesday, whose value is 3.
        Assert.Equal(DayOfWeek.Sunday, SaveUtils.LoadEnum<DayOfWeek>(3));
        Assert.Throws<InvalidTimeZoneException>(() => SaveUtils.SaveDateTime(DateTime.MinValue));
    }

    [Fact]
    public void TheChecksumAndTheCipherAreTheUsualOnes()
    {
        // The well-known check value of CRC-32 for these nine digits.
        Assert.Equal(0xCBF43926, SaveStream.GetCrc("123456789"));
        Assert.Equal(0u, SaveStream.GetCrc(""));
        var stored = new MemoryStream();
        var text = "Plaintext"u8.ToArray();
        using (var stream = new SaveStream(stored, "Key"u8.ToArray()))
        {
            // Written in two pieces, so the cipher has to carry its state from one call to the
            // next.
            stream.Write(text, 0, 4);
            stream.Write(text, 4, 5);
            // Rewound so that the checksum covers all stored bytes. It must equal that of the
            // stream, which is thus taken over the encrypted bytes and not over the plain text.
            stored.Position = 0;
            Assert.Equal(SaveStream.GetCrc(stored), stream.Crc);
        }
        // The widely published result of RC4 for this key and text.
        Assert.Equal("BBF316E8D940AF0AD3", Convert.ToHexString(stored.ToArray()));
    }

    [Theory]
    [InlineData(null)]
    [InlineData("four and more")]
    public void ADamagedDocumentGivesWayToItsBackup(string? secret)
    {
        var key = secret == null ? null : Encoding.ASCII.GetBytes(secret);
        Assert.Null(SaveDocument.Load(Path, key));
        Assert.True(new SaveDocument(1).Save(Path, key));
        // The size is the same with and without a key.
        Assert.Equal(17, new FileInfo(Path + ".bin").Length);
        Assert.True(new SaveDocument(2).Save(Path, key));
        // Each save turns the previous file into the backup, so version 3 is now in the main file
        // and version 2 in the backup.
        Assert.True(new SaveDocument(3).Save(Path, key));
        Assert.Equal(3, SaveDocument.Load(Path, key)?.Version);

        // Flips one bit at the start, in the middle and in the last of the 17 bytes. Each flip
        // must be noticed and lead to the backup. The same XOR then restores the byte for the next
        // round.
        foreach (var at in new[] { 0, 5, 9, 16 })
        {
            var bytes = File.ReadAllBytes(Path + ".bin");
            bytes[at] ^= 0x10;
            File.WriteAllBytes(Path + ".bin", bytes);
            Assert.Equal(2, SaveDocument.Load(Path, key)?.Version);
            bytes[at] ^= 0x10;
            File.WriteAllBytes(Path + ".bin", bytes);
        }
        File.WriteAllText(Path + ".bin", "damaged");
        // A damaged main file must not replace the good backup, which therefore still holds
        // version 2 and not the damaged text.
        Assert.True(new SaveDocument(3).Save(Path, key));
        Assert.Equal(2, SaveDocument.LoadFromBinary(Path + ".bin.bkp", key)?.Version);
        // Without the key, neither the main file nor the backup of an encrypted document can be
        // read, so the result is null.
        Assert.Equal(key == null, SaveDocument.Load(Path) != null);
        // A key of three bytes is refused, and the file that is there stays as it was.
        Assert.False(new SaveDocument(4).Save(Path, [1, 2, 3]));
        Assert.Equal(3, SaveDocument.Load(Path, key)?.Version);
        File.Delete(Path + ".bin");
        Assert.Equal(2, SaveDocument.Load(Path, key)?.Version);
    }

    /// <summary>
    /// The lengths are whole blocks of 16 bytes with padding that is added even to a full block: 0
    /// bytes become 16, and 16 become 32. The third text has 18 characters but 26 bytes in UTF-8,
    /// and so also needs 32.
    /// </summary>
    [Theory]
    [InlineData("", 16)]
    [InlineData("sixteen letters.", 32)]
    [InlineData("Äußerst „geheim“ ☂", 32)]
    public void ATextFileIsReadWithItsPassPhraseOnly(string text, int length)
    {
        var file = new SaveFile("config", _folder);
        Assert.False(file.Exists);
        file.Write("secret", text);
        Assert.Equal(length, new FileInfo(file.FullPath).Length);
        Assert.Equal(text, file.Read("secret"));
        Assert.Throws<CryptographicException>(() => file.Read("wrong pass phrase"));
        file.Delete();
        // An empty name leads to no file, although the folder itself exists.
        Assert.False(file.Exists || new SaveFile("", _folder).Exists);
    }
}
