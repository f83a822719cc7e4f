namespace Duskroll.Data;

public interface ITitled
{
    /// The title in the player's language.
    string Title { get; }
}
