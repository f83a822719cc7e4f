/*
 * Passes its own message type to EventSendMessage on a click; the handler is read at that moment,
 * so it can be set later, and without one a click does nothing.
 */
using Duskroll.Engine.Interface;
using Duskroll.Social.Chat;

namespace Duskroll.Battle.View.Hud;

/// <summary>Button of a quick chat phrase.</summary>
public sealed class InGameChatMessageItem : Button
{
    public InGameChatMessageItem(InGameChatController.InGameChatMessageType type)
    {
        MsgType = type;
        Clicked = () => EventSendMessage?.Invoke(MsgType);
    }

    public Action<InGameChatController.InGameChatMessageType>? EventSendMessage { get; set; }

    public InGameChatController.InGameChatMessageType MsgType { get; }

    public void Setup(string text) => Text = text;
}
