namespace Duskroll.Data;

public interface IDescripted
{
    /// The description in the player's language.
    string Description { get; }
}
