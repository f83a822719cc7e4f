using Duskroll.Engine.Assets;

namespace Duskroll.Engine.Storage;

/// The folder where the system keeps a program's files for the signed-in user.
public static class UserFolder
{
    public static string Find(string program) =>
        Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create), program);

    /// Has a run keep its preferences, credentials and downloads there. Whoever composes a run calls this first; without it
    /// they last as long as the run.
    public static void Use(Host host, string program)
    {
        var folder = Find(program);
        host.Put(new Preferences(Path.Combine(folder, "preferences.json")));
        host.Put(new ProtectedStore(Path.Combine(folder, "credentials.json")));
        host.Put(new CacheFolder(Path.Combine(folder, "cache")));
        host.Put(new BundleCache(Path.Combine(folder, "bundles"), host.Clock.Source));
    }
}
