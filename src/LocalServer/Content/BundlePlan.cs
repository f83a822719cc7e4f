namespace Duskroll.LocalServer.Content;

/// <summary>What one bundle is to hold: files by their path in the content, and the templates and scenes that come with them.</summary>
public sealed record BundlePlan(string Name)
{
    public IReadOnlyList<string> Files { get; init; } = [];

    public IReadOnlyList<string> Templates { get; init; } = [];

    public IReadOnlyList<string> Scenes { get; init; } = [];

    /// <summary>The names of all bundles that must be open beside it.</summary>
    public IReadOnlyList<string> Needs { get; init; } = [];
}
