using System.Collections;
using Duskroll.Engine.Storage;
using Duskroll.Server;
using Duskroll.Ui;

namespace Duskroll.Shell;

/// <summary>Tells the player what is wrong with the installation, in the window, instead of letting him wait or lose things
/// unawares.</summary>
internal static class StartFaults
{
    private const float DiskInterval = 20;

    /// <summary>Whether the run's own servers can keep nothing, and so refuse whatever they are asked.</summary>
    public static bool ServersLackRoom => App.HasEnv && App.Env._url == "127.0.0.1"
        && Host.Current.Has<UserFolder>() && Host.Current.Get<UserFolder>().IsFull;

    /// <summary>The game can't begin: all that is left is the first of the reasons and the way out. The installed texts may be what is
    /// missing.</summary>
    public static void TellBroken(Exception error)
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

    /// <summary>The player may go on, but should know it when nothing of it will be there tomorrow. Lasts until he has read it.</summary>
    public static IEnumerator TellWhatIsNotKept(StatusScreens screens)
    {
        if (!Host.Current.Has<UserFolder>() || Host.Current.Get<UserFolder>() is not { } folder || (folder.Fault == null && !folder.IsFull))
            yield break;
        var step = screens.Connecting;
        screens.Connecting = 0;
        var isRead = false;
        Tell(folder.Fault ?? Texts.DiskIsFull, () => isRead = true);
        yield return Wait.Until(() => isRead);
        screens.Connecting = step;
    }

    /// <summary>Warns the player when the disk becomes full or his folder is deleted, but not during a battle.</summary>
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

    private static string? FindFault(UserFolder folder) => folder switch
    {
        { IsDeleted: true } => Texts.FolderIsDeleted.GetLocalized(folder.Path),
        { IsFull: true } => (string)Texts.DiskIsFull,
        _ => null,
    };

    private static void Tell(string fault, Action? read) => PopUp.Build()
        .WithOk(new PopUpStaticLabel(Texts.KeepsNothingTitle), new PopUpStaticLabel(Texts.KeepsNothing.GetLocalized(fault)), read)
        .WithAllowBackgroundClick(false)
        .Show();
}
