using System.Collections;
using Duskroll.Engine.Storage;
using Duskroll.Server;
using Duskroll.Ui;

namespace Duskroll.Shell;

/// <summary>Messages about a broken installation, a full disk or data that can't be saved.</summary>
internal static class StartFaults
{
    private const float DiskInterval = 20;

    /// <summary>True when the local servers can't save anything, and therefore refuse all requests.</summary>
    public static bool ServersLackRoom => App.HasEnv && App.Env._url == "127.0.0.1"
        && Host.Current.Has<UserFolder>() && Host.Current.Get<UserFolder>().IsFull;

    /// <summary>Shows why the game can't start, with a button that quits. In English, since the localised texts may be what is
    /// missing.</summary>
    public static void ShowStartFailure(Exception error)
    {
        PopUp.Build()
            .WithTitle(new PopUpStaticLabel("Duskroll can't start"))
            .WithContent(
                new PopUpStaticLabel(
                    "Something that was installed with the game is damaged or missing. Installing it again helps.\n\n"
                    + error.Message.Split('\n')[0]))
            .WithCloseButton(null)
            .WithAllowBackgroundClick(false)
            .WithButtons(new PopUpButtonData(PopUpButtonData.StyleType.OK, Host.Current.Quit, new PopUpStaticLabel("Quit")))
            .Show();
    }

    /// <summary>Warns the player when the progress can't be saved. Finishes when the message is closed.</summary>
    public static IEnumerator WarnAboutUnsavedProgress(StatusScreens screens)
    {
        if (!Host.Current.Has<UserFolder>() || FindFault(Host.Current.Get<UserFolder>()) is not { } fault)
            yield break;
        var step = screens.Connecting;
        screens.Connecting = 0;
        var isRead = false;
        Tell(fault, () => isRead = true);
        yield return Wait.Until(() => isRead);
        screens.Connecting = step;
    }

    /// <summary>Warns the player when the disk becomes full or the user folder is deleted; during a battle the warning waits.</summary>
    public static IEnumerator WatchDisk(UserFolder folder)
    {
        for (var known = FindFault(folder); ; known = FindFault(folder))
        {
            yield return Wait.Seconds(DiskInterval);
            if (FindFault(folder) is not { } fault || fault == known)
                continue;
            yield return Wait.Until(() => App.State == App.AppState.Menus);
            Tell(fault, null);
        }
    }

    /// <summary>The message for a full disk says nothing about the progress: a nearly full one still saves it.</summary>
    private static (string Title, string Words)? FindFault(UserFolder folder) => folder switch
    {
        { Fault: { } reason } => (Texts.KeepsNothingTitle, Texts.KeepsNothing.GetLocalized(reason)),
        { IsDeleted: true } => (Texts.KeepsNothingTitle, Texts.KeepsNothing.GetLocalized(Texts.FolderIsDeleted.GetLocalized(folder.Path))),
        { IsFull: true } => (Texts.DiskFull, Texts.DiskIsFull),
        _ => null,
    };

    private static void Tell((string Title, string Words) fault, Action? read) => PopUp.Build()
        .WithOk(new PopUpStaticLabel(fault.Title), new PopUpStaticLabel(fault.Words), read)
        .WithAllowBackgroundClick(false)
        .Show();
}
