
namespace Duskroll.Players;

/// Somebody who can be called in the chat with an "@" before his name.
public interface Mentionable
{
    UniqueId PublicId { get; }

    string? Name { get; }
}
