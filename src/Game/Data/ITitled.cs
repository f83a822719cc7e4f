namespace Duskroll.Data;

public interface ITitled
{
    /// <summary>The localized title.</summary>
    string Title { get; }
}
