namespace Duskroll.Social.Chat.Windows;

/// <summary>A message's place in a list.</summary>
public interface IMessageItem
{
    MessageInfo? Info { get; }

    void SetUp(MessageInfo info);
}
