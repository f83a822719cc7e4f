namespace Duskroll.Engine.Storage;

/// <summary>Persistent store for credentials, in a file that only its owner can read. Each change is saved at once. Without a file, the
/// values last as long as the run.</summary>
public sealed class ProtectedStore
{
    private readonly Preferences _values;

    public ProtectedStore() => _values = new Preferences();

    public ProtectedStore(string path) => _values = new Preferences(path, ownerOnly: true);

    public string? Get(string key) => _values.Has(key) ? _values.GetText(key) : null;

    public void Set(string key, string secret)
    {
        _values.Set(key, secret);
        _values.Save();
    }

    [Unused]
    public void Delete(string key)
    {
        _values.Delete(key);
        _values.Save();
    }
}
