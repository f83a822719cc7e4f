/*
 * Provokes faults at the start and while the game runs, and checks the messages that the player
 * gets: an account folder that can't be created, servers that are already running, a full disk and
 * a deleted folder. Each test sets up the fault, lets frames pass until the message appears, and
 * then dismisses it or removes the cause to see how the game goes on.
 */
using Duskroll.Engine.Interface;
using Duskroll.Engine.Storage;
using Duskroll.LocalServer;
using Duskroll.LocalServer.Accounts;
using Duskroll.LocalServer.Chat;
using Duskroll.LocalServer.Content;
using Duskroll.Server;
using Duskroll.Shell;
using Duskroll.Tests.Core;
using Duskroll.Ui;

namespace Duskroll.Tests.Shell;

/// <summary>Messages about accounts that can't be saved, and about local servers that can't start.</summary>
public sealed class StartFaultTests : RunTest
{
    /// <summary>
    /// Searched anew at each use, and null while no such pop-up is open.
    /// </summary>
    private Button? Ok => Host.Scenes.Find<PopUpCustomButton>()?.Object.GetBelow<Button>();

    /// <summary>Otherwise the player would begin anew each day, without knowing why.</summary>
    [Fact]
    public void AnAccountThatCantBeSavedIsReportedBeforeTheFirstBattle()
    {
        // A plain file takes the place of the parent folder, so no folder can be created below it.
        File.WriteAllText(Path.Combine(Folder, "file"), "");
        using var folder = UserFolder.Lock(Path.Combine(Folder, "file", "player"))!;
        folder.AddStoresTo(Host);
        GameRun.Start(Host);
        using var servers = new LocalServers(Host, Folder);
        FramesUntil(() => Ok != null);
        Assert.Equal(0, Host.Scenes.Find<StatusScreens>()!.Connecting);
        // For six seconds the open message must not be joined by the loading indicator, which may
        // appear only after the click.
        Frames(90, 1 / 15f);
        Assert.False(App.Instance.ShowLoadingIndicator);
        Ok!.Click();
        FramesUntil(() => App.Instance.ShowLoadingIndicator);
    }

    /// <summary>The message tells how to use the servers that are already running. When they stop, the game continues by itself.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ServersThatRunAlreadyAreReported(bool isOnlyChat)
    {
        // Either server is enough to cause the fault, so each is tried alone.
        using var running = isOnlyChat
            ? new ChatHost(Time, Folder)
            : (IDisposable)new AccountServer(GameContent.Read(), Time, Path.Combine(Folder, AccountServer.FileName));
        GameRun.Start(Host);
        using var servers = new LocalServers(Host, Folder);
        FramesUntil(() => App.ServerFault != null);
        Frames(2);
        var words = Host.Scenes.Find<StatusScreens>()!.Object.GetAllBelow<Label>().ConvertAll(static label => label.Text);
        Assert.Contains("To play on them, start the game with --server localhost.", words);
        running.Dispose();
        FramesUntil(() => App.HasEnv);
        Frames(2);
        Assert.False(Host.Scenes.Find<StatusScreens>()!.ConnectionError);
    }

    [Fact]
    public void AFullDiskAndADeletedFolderAreTold()
    {
        using var folder = UserFolder.Lock(Folder)!;
        var space = 1L << 30;
        // The lambda reads the variable at each call, so setting it to 0 later fills the disk.
        folder.FreeSpace = () => space;
        folder.AddStoresTo(Host);
        GameRun.Prepare(Host);
        GameRun.SignIn();
        App.GoToMenus(App.MenusScreen.Garage, forceResync: false);
        FramesUntil(() => App.State == App.AppState.Menus && !App.ScreenOverlay.IsFading());
        App.Instance.StartRoutine(StartFaults.WatchDisk(folder));
        Frames(100, 0.25);
        Assert.Null(Ok);
        space = 0;
        Frames(100, 0.25);
        // On a nearly full disk everything is still saved, so no loss is announced.
        Assert.Contains(
            Host.Scenes.Find<PopUpBuilder>()!.Object.GetAllBelow<Label>(),
            static label => label.Text == "The disk is full. Once there is room again, all is well.");
        // Once dismissed, the message must stay away for the next 25 seconds, although the disk is
        // still full.
        Ok!.Click();
        Frames(100, 0.25);
        Assert.Null(Ok);
        // A deleted folder is a fault of its own and is announced even after the message about the
        // disk was dismissed.
        Directory.Delete(Folder, recursive: true);
        Frames(100, 0.25);
        Ok!.Click();
        Directory.CreateDirectory(Folder);
    }
}
