namespace Duskroll.LocalServer.Content;

/// What one bundle is to hold: files by their path in the content, and the templates and scenes that come with them.
public sealed record BundlePlan(string Name)
{
    public IReadOnlyList<string> Files { get; init; } = [];

    public IReadOnlyList<string> Templates { get; init; } = [];

    public IReadOnlyList<string> Scenes { get; init; } = [];

    /// The names of all bundles that must be open beside it.
    public IReadOnlyList<string> Needs { get; init; } = [];
}
