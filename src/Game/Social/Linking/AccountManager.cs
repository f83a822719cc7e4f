using Duskroll.Core.Managers;

namespace Duskroll.Social.Linking;

/// Lives as long as the run, from when somebody first asks for it.
public abstract class AccountManager<T> : AutoCreateManager<T> where T : Component, new()
{
    /// None only while the run ends.
    public static T? AccountInstance => Instance;
}
