
namespace Duskroll.Players;

/// <summary>Somebody who can be called in the chat with an "@" before his name.</summary>
public interface Mentionable
{
    UniqueId PublicId { get; }

    string? Name { get; }
}
