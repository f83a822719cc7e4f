using Duskroll.Core.Managers;

namespace Duskroll.Social.Linking;

/// <summary>A singleton that is created on first use.</summary>
public abstract class AccountManager<T> : AutoCreateManager<T> where T : Component, new()
{
    /// <summary>Null only during shutdown.</summary>
    public static T? AccountInstance => Instance;
}
