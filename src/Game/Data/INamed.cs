namespace Duskroll.Data;

public interface INamed
{
    /// The record's own name, not localised.
    string Name { get; }
}
