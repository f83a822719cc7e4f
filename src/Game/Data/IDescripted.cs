namespace Duskroll.Data;

public interface IDescripted
{
    /// <summary>The description in the player's language.</summary>
    string Description { get; }
}
