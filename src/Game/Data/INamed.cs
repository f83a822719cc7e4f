namespace Duskroll.Data;

public interface INamed
{
    /// <summary>The record's own name, not localised.</summary>
    string Name { get; }
}
