/*
 * Opens the report window for a message, or adds its author to the ShieldList after a confirmation
 * and has the chat refreshed.
 */
using Duskroll.Engine.Text;
using Duskroll.Ui;

namespace Duskroll.Social.Chat.Windows;

/// <summary>Actions against the author of a message.</summary>
internal static class MessageMenu
{
    public static void OpenReport(MessageInfo info)
    {
        // Without a screen manager there is nowhere to show the window, so the call does nothing.
        if (App.ScreenManager is not { } menus)
            return;
        var window = menus.Take<ReportAbuseWindow>();
        window.Setup(info);
        menus.AppendWindow(window);
    }

    /// <summary>Asks for confirmation and blocks the author.</summary>
    public static void ShieldPlayer(MessageInfo info)
    {
        // Checked before asking, so that nobody confirms a block the full list has no room for.
        if (Host.Current.Get<ShieldList>().IsFull)
            App.ShowWarningMessage(Texts.BlockFull);
        else
            PopUp.Build().WithChoice(
                Texts.BlockTitle.GetLocalized(Markup.Escape(info.PlayerName)), Texts.BlockNote, Texts.NotSoBad, Texts.Block,
                () => ConfirmShieldPlayer(info)).Show();
    }

    private static void ConfirmShieldPlayer(MessageInfo info)
    {
        Host.Current.Get<ShieldList>().Add(new(info.FlagID, info.RankID, info.PlayerName, info.RequestorPublicID));
        // Comes after Add, so that the update sees the new entry; skipped when the scene has no
        // MessagesController.
        Host.Current.Scenes.Find<MessagesController>()?.UpdateShieldContent();
    }
}
