namespace Duskroll.Desktop.Tests;

/// <summary>The tests that share the window run one after the other.</summary>
[CollectionDefinition(Name)]
public sealed class WindowCollection : ICollectionFixture<WindowThread>
{
    public const string Name = "window";
}
