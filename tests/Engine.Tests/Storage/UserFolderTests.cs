/*
 * Checks how UserFolder.Lock gives one run at a time the use of a folder, and what happens where a
 * folder can't be made. Lock returns null if another run holds the folder, but an object with its
 * Fault set if nothing can be stored, so the game can start anyway.
 */
using System.Threading;
using Duskroll.Engine.Storage;

namespace Duskroll.Engine.Tests.Storage;

public sealed class UserFolderTests : HostTest
{
    [Fact]
    public void ASecondRunOnAFolderCallsTheFirstInstead()
    {
        using var called = new ManualResetEventSlim();
        using (var first = UserFolder.Lock(Folder)!)
        {
            first.SecondStart += called.Set;
            first.AddStoresTo(Host);
            // The added "." spells the same folder differently, which must not get round the lock.
            Assert.Null(UserFolder.Lock(Path.Combine(Folder, ".")));
            // The event needn't have been raised by the time Lock returns, hence the wait with a
            // limit.
            Assert.True(called.Wait(TimeSpan.FromSeconds(30)));
            using var other = UserFolder.Lock(Path.Combine(Folder, "second player"));
            Assert.NotNull(other);
            Host.Get<Preferences>().Set("name", "first");
        }
        using var next = UserFolder.Lock(Folder);
        Assert.NotNull(next);
    }

    [Fact]
    public void WhereNothingCanBeKeptTheRunGoesOnAndKnowsIt()
    {
        // A plain file stands where a parent folder is needed, so "file/user" can't be created.
        File.WriteAllText(Path.Combine(Folder, "file"), "");
        using var folder = UserFolder.Lock(Path.Combine(Folder, "file", "user"))!;
        folder.AddStoresTo(Host);
        Host.Get<Preferences>().Set("level", 1);
        Host.Get<Preferences>().Save();
        Assert.NotNull(Host.Get<UserFolder>().Fault);
        Assert.Contains("nothing will be saved", Assert.Single(Logged));
    }

    /// <summary>On a live system, the home folder may neither contain nor allow a folder for program data.</summary>
    [Fact]
    public void WhoseHomeCantBeWrittenPlaysAllTheSame()
    {
        const string Place = "XDG_DATA_HOME";
        if (!OperatingSystem.IsLinux())
            return;
        File.WriteAllText(Path.Combine(Folder, "file"), "");
        var before = Environment.GetEnvironmentVariable(Place);
        Environment.SetEnvironmentVariable(Place, Path.Combine(Folder, "file", "share"));
        try
        {
            using var folder = UserFolder.Lock(UserFolder.Find("game"))!;
            Assert.NotNull(folder.Fault);
        }
        finally
        {
            // The variable belongs to the whole process, so it is put back even if the test fails.
            Environment.SetEnvironmentVariable(Place, before);
        }
    }
}
