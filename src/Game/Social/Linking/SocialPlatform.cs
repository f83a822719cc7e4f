using Duskroll.Engine.Platform;

namespace Duskroll.Social.Linking;

/// <summary>A service outside at which the player can be signed in. What each of them does in its own way is told by its class.</summary>
public abstract class SocialPlatform(string provider)
{
    public const string Canceled = "canceled";

    public string Provider => provider;

    /// <summary>What players call it.</summary>
    public abstract string Title { get; }

    /// <summary>A machine on which it isn't there doesn't offer it.</summary>
    public bool IsSupported => Service.IsAvailable(provider);

    public virtual bool Authenticated => User != null;

    public string UserId => User?.Id ?? "";

    public string UserName => User?.Name ?? "";

    /// <summary>Empty when he keeps it to himself.</summary>
    public string Email => User?.Email ?? "";

    protected static ISignIn Service => Host.Current.Get<PlatformServices>().SignIn;

    protected ISignIn.Account? User => Service.Find(provider);

    /// <summary>Signs in unseen. The callback is told whether it worked, and why not.</summary>
    public abstract void Authenticate(Action<bool, string> callback);

    /// <summary>Asks the player to sign in.</summary>
    public abstract void LogIn(Action<bool, string> callback);

    public virtual void LogOut() => Service.SignOut(provider);

    /// <summary>A fresh proof for the game's server; empty without one, <see cref="Canceled"/> when the player doesn't want to give
    /// it.</summary>
    public virtual void RequestToken(Action<string> answer) => Service.RequestToken(provider, answer);

    protected void SignIn(bool isSilent, Action<ISignIn.Answer> ended) => Service.SignIn(provider, isSilent, ended);
}
