namespace Duskroll.LocalServer.Content;

/// <summary>Content of one bundle: files by their path, and the templates and scenes that it unlocks.</summary>
public sealed record BundlePlan(string Name)
{
    public IReadOnlyList<string> Files { get; init; } = [];

    public IReadOnlyList<string> Templates { get; init; } = [];

    public IReadOnlyList<string> Scenes { get; init; } = [];

    /// <summary>Names of all bundles that it depends on.</summary>
    public IReadOnlyList<string> Needs { get; init; } = [];
}
