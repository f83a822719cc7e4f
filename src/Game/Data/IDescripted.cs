namespace Duskroll.Data;

public interface IDescripted
{
    /// <summary>The localized description.</summary>
    string Description { get; }
}
