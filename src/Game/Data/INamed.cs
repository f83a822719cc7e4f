namespace Duskroll.Data;

public interface INamed
{
    /// <summary>The record's key, not localized.</summary>
    string Name { get; }
}
