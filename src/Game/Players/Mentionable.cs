namespace Duskroll.Players;

/// <summary>A player who can be mentioned in the chat with "@name".</summary>
public interface Mentionable
{
    UniqueId PublicId { get; }

    string? Name { get; }
}
