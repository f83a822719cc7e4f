namespace Duskroll.Social.Chat.Windows;

/// A message's place in a list.
public interface IMessageItem
{
    MessageInfo? Info { get; }

    void SetUp(MessageInfo info);
}
