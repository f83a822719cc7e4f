namespace Duskroll.Social.Chat.Windows;

/// <summary>Widget that shows a chat message in a list.</summary>
public interface IMessageItem
{
    MessageInfo? Info { get; }

    void SetUp(MessageInfo info);
}
