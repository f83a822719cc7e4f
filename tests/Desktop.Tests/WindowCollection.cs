namespace Duskroll.Desktop.Tests;

/// <summary>The tests that share the window run one after the other, and alone: some look at the memory of the whole process.</summary>
[CollectionDefinition(Name, DisableParallelization = true)]
public sealed class WindowCollection : ICollectionFixture<WindowThread>
{
    public const string Name = "window";
}
