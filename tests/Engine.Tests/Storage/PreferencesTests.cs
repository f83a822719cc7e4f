/*
 * Checks that Preferences and ProtectedStore keep their values across runs, using real files below
 * the test's folder. A test writes with one instance and reads with a new one on the same path, so
 * the compared values have been through the disk. Damage is made by overwriting or shortening the
 * file or its ".last" copy, and failed access by a folder in the way or by an exclusive lock. What
 * the stores report is read from Logged.
 */
using Duskroll.Engine.Storage;

namespace Duskroll.Engine.Tests.Storage;

public sealed class PreferencesTests : HostTest
{
    /// <summary>
    /// This name hides System.IO.File within the class, so the static file methods are called by
    /// their full name. No test creates the "settings" folder before the first write; the stores
    /// must do that.
    /// </summary>
    private string File => Path.Combine(Folder, "settings", "preferences.json");

    [Fact]
    public void ValuesOutliveTheRunAsWhatTheyWere()
    {
        var date = new DateTime(2026, 12, 3, 17, 4, 5);
        using (var preferences = new Preferences(File))
        {
            preferences.Set("level", 7);
            preferences.Set("volume", 0.1f);
            // A letter outside ASCII, quotes and a line break all need correct encoding or
            // escaping in the file.
            preferences.Set("name", "Ünal \"the tank\"\n");
            preferences.Set("date", date);
            preferences.Set("gone", 1);
            preferences.Delete("gone");
        }
        // Nothing calls Save here, so the values can only be in the file because the using block
        // disposed the writer.
        var read = new Preferences(File);
        Assert.Equal((7, 0.1f, "Ünal \"the tank\"\n"), (read.GetInt("level"), read.GetFloat("volume"), read.GetText("name")));
        Assert.Equal((date, null), (read.GetDate("date"), read.GetDate("name")));
        // A getter returns its fallback for a missing key and also for a value of another type:
        // "level" holds the integer 7, yet GetFloat gives 0.5 and GetText "-".
        Assert.Equal(
            (false, 3, 0.5f, "-"), (read.Has("gone"), read.GetInt("gone", 3), read.GetFloat("level", 0.5f), read.GetText("level", "-")));
    }

    [Fact]
    public void ADamagedRecordCountsAsNone()
    {
        var preferences = new Preferences();
        preferences.SetRecord("days", new List<int> { 1, 2 });
        Assert.Equal([1, 2], preferences.GetRecord<List<int>>("days")!);
        // The first text is cut-off JSON, the second is whole JSON whose element is no number.
        // Both are stored with Set, since a record shares its key with a plain text.
        foreach (var damaged in (string[])["[1, 2", "[\"one\"]"])
        {
            preferences.Set("days", damaged);
            Assert.Null(preferences.GetRecord<List<int>>("days"));
        }
        Assert.Equal(2, Logged.Count);
        // Setting null removes the key, so Has is false and no third message is due.
        preferences.SetRecord("days", null);
        Assert.Equal((false, null), (preferences.Has("days"), preferences.GetRecord<List<int>>("days")));
    }

    /// <summary>
    /// The cases are an empty file, one cut off, a null and a list in place of a table, half a
    /// surrogate pair, and a number beyond the range of float. Some are well-formed JSON, so
    /// parsing without an error isn't enough to accept a file.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("{ \"ints\": { \"lev")]
    [InlineData("{ \"ints\": null }")]
    [InlineData("{ \"ints\": [1] }")]
    [InlineData("{ \"texts\": { \"name\": \"\\uD800\" } }")]
    [InlineData("{ \"floats\": { \"volume\": 1e999 } }")]
    public void ADamagedFileIsKeptAsideAndTheLastGoodCopyUsed(string rest)
    {
        // Three openings with one save each show that the copy follows every save: a copy one save
        // behind would give 2 instead of 3 below.
        for (var level = 1; level <= 3; level++)
        {
            var preferences = new Preferences(File);
            preferences.Set("level", level);
            preferences.Save();
        }
        System.IO.File.WriteAllText(File, rest);

        using (var preferences = new Preferences(File))
        {
            Assert.Equal(3, preferences.GetInt("level"));
            preferences.Set("level", 4);
        }
        Assert.Equal(
            "Warning: preferences.json is damaged and kept as preferences.json.damaged; its last good copy is used", Assert.Single(Logged));
        Assert.Equal(rest, System.IO.File.ReadAllText(File + ".damaged"));
        // Disposing the recovered instance wrote level 4, so the main file is whole again and
        // opens normally.
        Assert.Equal(4, new Preferences(File).GetInt("level"));
    }

    /// <summary>The system may end the game without notice, also while it is minimised.</summary>
    [Fact]
    public void ChangesAreSavedAfterEachFrameAndInAPause()
    {
        var preferences = new Preferences(File);
        Host.Put(preferences);
        // The value is set while the pause is being announced, and no frame follows before the
        // file is read. The host must therefore save after its components have heard of the pause.
        AddProbe().Then["paused"] = () => preferences.Set("pauses", 1);
        preferences.Set("level", 1);
        Frame();
        Assert.Equal(1, new Preferences(File).GetInt("level"));
        preferences.Delete("level");
        Frame();
        Assert.False(new Preferences(File).Has("level"));
        Host.SetPaused(true);
        Assert.Equal(1, new Preferences(File).GetInt("pauses"));
    }

    [Fact]
    public void AWriteThatFailsLosesNothing()
    {
        var preferences = new Preferences(File);
        preferences.Set("level", 1);
        preferences.Save();
        Host.Put(preferences);
        // A folder with the name of the file that is written first makes the write fail before the
        // existing file is touched.
        Directory.CreateDirectory(File + ".new");
        preferences.Set("level", 2);
        // Tried once, not in each frame.
        Frames(3);
        Assert.Equal(1, new Preferences(File).GetInt("level"));
        Assert.Single(Logged);
        Directory.Delete(File + ".new");
        // No value has changed since the failed attempt, so the change must still count as unsaved
        // for this call to write it.
        preferences.Save();
        Assert.Equal(2, new Preferences(File).GetInt("level"));
    }

    /// <summary>The player's key is only saved once, when the account is created, so the backup must contain it from then on.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ADamagedFileCostsNoCredentials(bool isBackupOutdated)
    {
        new ProtectedStore(File).Set("cache", "phrase");
        // These bytes hold "cache" but not yet "account", and serve below as a copy that missed
        // the last change.
        var outdated = System.IO.File.ReadAllBytes(File);
        new ProtectedStore(File).Set("account", "key");
        if (isBackupOutdated)
        {
            System.IO.File.WriteAllBytes(File + ".last", outdated);
            // Opening the store must also renew the outdated copy, because the loop damages the
            // main file first and then expects both entries.
            Assert.Equal("key", new ProtectedStore(File).Get("account"));
        }
        // The order matters: each opening must repair the file that was just damaged from the
        // other one. The second round needs the main file mended in the first, and the third needs
        // the copy mended in the second.
        foreach (var damaged in (string[])[File, File + ".last", File])
        {
            // OpenWrite keeps the existing content, so it is SetLength that cuts the file to 20
            // bytes.
            using (var file = System.IO.File.OpenWrite(damaged))
                file.SetLength(20);
            var credentials = new ProtectedStore(File);
            Assert.Equal(("phrase", "key"), (credentials.Get("cache"), credentials.Get("account")));
        }
    }

    /// <summary>The disk fails, or another program has the file open. With new credentials, the player would begin anew.</summary>
    [Fact]
    public void AFileThatCantBeReadIsNotReplaced()
    {
        new ProtectedStore(File).Set("account", "key");
        // As in a folder that was copied.
        System.IO.File.SetLastWriteTimeUtc(File + ".last", DateTime.UnixEpoch);
        // This opening finds the main file readable and brings the backdated copy up to date, on
        // which the first read under the lock depends.
        Assert.Equal("key", new ProtectedStore(File).Get("account"));
        using (new FileStream(File, FileMode.Open, FileAccess.Read, FileShare.None))
        {
            Assert.Equal("key", new ProtectedStore(File).Get("account"));
            // An older copy may contain a former account.
            System.IO.File.SetLastWriteTimeUtc(File + ".last", DateTime.UnixEpoch);
            // With the main file locked and the copy older, the constructor throws and names the
            // path, rather than beginning with an empty store.
            Assert.Contains(File, Assert.Throws<IOException>(() => new ProtectedStore(File)).Message);
        }
        Assert.Equal("key", new ProtectedStore(File).Get("account"));
    }

    [Fact]
    public void OnlyTheOwnerReadsCredentials()
    {
        new ProtectedStore(File).Set("token", "secret");
        new ProtectedStore(File).Set("token", "newer");
        Assert.Equal("newer", new ProtectedStore(File).Get("token"));
        Assert.Null(new ProtectedStore(File).Get("Token"));
        if (OperatingSystem.IsWindows())
            return;
        string[] files = Directory.GetFiles(Path.GetDirectoryName(File)!);
        // Two writes leave just the store and its copy, with no temporary file, and both must be
        // closed to other users.
        Assert.Equal(2, files.Length);
        foreach (var file in files)
            Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, System.IO.File.GetUnixFileMode(file));
    }
}
