using Duskroll.Engine.Storage;
using Duskroll.Ui;

namespace Duskroll.Shell;

/// Tells the player what is wrong with the installation, in the window, instead of letting him wait or lose things unawares.
internal static class StartFaults
{
    /// The game can't begin: all that is left is the first of the reasons and the way out. The installed texts may be what is
    /// missing.
    public static void TellBroken(Exception error)
    {
        PopUp.Build()
            .WithTitle(new PopUpStaticLabel("Duskroll can't start"))
            .WithContent(new PopUpStaticLabel($"Something that was installed with the game is damaged or missing. Installing it again helps.\n\n{error.Message.Split('\n')[0]}"))
            .WithCloseButton(null)
            .WithAllowBackgroundClick(false)
            .WithButtons(new PopUpButtonData(PopUpButtonData.StyleType.OK, Host.Current.Quit, new PopUpStaticLabel("Quit")))
            .Show();
    }

    /// The player may go on, but should know it when nothing of it will be there tomorrow.
    public static void TellWhatIsNotKept()
    {
        if (Host.Current.Has<UserFolder>() && Host.Current.Get<UserFolder>() is { Fault: { } fault })
        {
            PopUp.Build()
                .WithOk(new PopUpStaticLabel(Texts.KeepsNothingTitle), new PopUpStaticLabel(Texts.KeepsNothing.GetLocalized(fault)), null)
                .Show();
        }
    }
}
