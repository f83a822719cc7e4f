namespace Duskroll.Data;

public interface ITitled
{
    /// <summary>The title in the player's language.</summary>
    string Title { get; }
}
