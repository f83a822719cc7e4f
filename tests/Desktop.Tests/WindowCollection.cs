namespace Duskroll.Desktop.Tests;

/// The tests that share the window run one after the other.
[CollectionDefinition(Name)]
public sealed class WindowCollection : ICollectionFixture<WindowThread>
{
    public const string Name = "window";
}
