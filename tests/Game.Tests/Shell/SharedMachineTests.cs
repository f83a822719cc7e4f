/*
 * Checks that a change of account clears the chat: the former player leaves a draft in the clan
 * room, and the next one must find the global room and an empty field.
 */
using Duskroll.LocalServer.Accounts;
using Duskroll.Players;
using Duskroll.Server;
using Duskroll.Social.Chat;
using Duskroll.Social.Chat.Windows;
using Duskroll.Ui;

namespace Duskroll.Tests.Shell;

/// <summary>Two players share a machine, and switch between their accounts in the menus.</summary>
public sealed class SharedMachineTests : OnlineRunTest
{
    [Fact]
    public void TheNextPlayerFindsNothingThatTheFormerOneHasBegun()
    {
        var next = UniqueId.Generate();
        LeaveContext();
        Accounts.Use(next, player =>
        {
            player.User.finishedTutorial = true;
            player.AddBattle();
            return player.User;
        }).AsTask().GetAwaiter().GetResult();
        var chat = Open(ChatState.Type.CLAN);
        chat.GetBelow<ChatInput>(inactive: true)!.Field.Text = "Don’t tell my bro";

        App.ChangeCurrentPlayer(next);
        FramesUntil(() => App.UserProfile!.Id == next && App.IsMetagameConnected);
        // The chat is opened only when the change of scene and the fade are over and a single
        // screen is left.
        FramesUntil(() => !App.Instance.ChangingScene && !App.ScreenOverlay.IsFading() && App.ScreenManager is { Count: 1 });
        chat = Open();
        Assert.Equal(
            (ChatState.Type.GLOBAL, ""),
            (Host.Scenes.Find<MessagesController>()!.State, chat.GetBelow<ChatInput>(inactive: true)!.Field.Text));
    }

    /// <summary>
    /// With NONE no room is asked for, so the window shows the one that the game itself holds as
    /// current.
    /// </summary>
    private ChatWindow Open(ChatState.Type room = ChatState.Type.NONE)
    {
        ChatWindow.Open(room);
        Frames(60);
        return App.ScreenManager!.Take<ChatWindow>();
    }
}
