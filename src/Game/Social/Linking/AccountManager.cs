using Duskroll.Core.Managers;

namespace Duskroll.Social.Linking;

/// <summary>Lives as long as the run, from when somebody first asks for it.</summary>
public abstract class AccountManager<T> : AutoCreateManager<T> where T : Component, new()
{
    /// <summary>None only while the run ends.</summary>
    public static T? AccountInstance => Instance;
}
