namespace Duskroll.Desktop.Tests;

/// <summary>Tests that share the window run one after the other, and never in parallel with others: some measure the memory of the whole
/// process.</summary>
[CollectionDefinition(Name, DisableParallelization = true)]
public sealed class WindowCollection : ICollectionFixture<WindowThread>
{
    public const string Name = "window";
}
