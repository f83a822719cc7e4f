using Duskroll.Engine.Platform;

namespace Duskroll.Social.Linking;

/// A service outside at which the player can be signed in. What each of them does in its own way is told by its class.
public abstract class SocialPlatform(string provider)
{
    public const string Canceled = "canceled";

    public string Provider => provider;

    /// What players call it.
    public abstract string Title { get; }

    /// A machine on which it isn't there doesn't offer it.
    public bool IsSupported => Service.IsAvailable(provider);

    public virtual bool Authenticated => User != null;

    public string UserId => User?.Id ?? "";

    public string UserName => User?.Name ?? "";

    /// Empty when he keeps it to himself.
    public string Email => User?.Email ?? "";

    protected static ISignIn Service => Host.Current.Get<PlatformServices>().SignIn;

    protected ISignIn.Account? User => Service.Find(provider);

    /// Signs in unseen. The callback is told whether it worked, and why not.
    public abstract void Authenticate(Action<bool, string> callback);

    /// Asks the player to sign in.
    public abstract void LogIn(Action<bool, string> callback);

    public virtual void LogOut() => Service.SignOut(provider);

    /// A fresh proof for the game's server; empty without one, <see cref="Canceled"/> when the player doesn't want to give it.
    public virtual void RequestToken(Action<string> answer) => Service.RequestToken(provider, answer);

    protected void SignIn(bool isSilent, Action<ISignIn.Answer> ended) => Service.SignIn(provider, isSilent, ended);
}
