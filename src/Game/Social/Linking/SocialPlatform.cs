using Duskroll.Engine.Platform;

namespace Duskroll.Social.Linking;

/// <summary>A sign-in service for linking the player's account.</summary>
public abstract class SocialPlatform(string provider)
{
    public const string Canceled = "canceled";

    public string Provider => provider;

    /// <summary>Display name.</summary>
    public abstract string Title { get; }

    /// <summary>False when the service isn't available on this device.</summary>
    public bool IsSupported => Service.IsAvailable(provider);

    public virtual bool Authenticated => User != null;

    public string UserId => User?.Id ?? "";

    public string UserName => User?.Name ?? "";

    /// <summary>Empty when the player doesn't share it.</summary>
    public string Email => User?.Email ?? "";

    protected static ISignIn Service => Host.Current.Get<PlatformServices>().SignIn;

    protected ISignIn.Account? User => Service.Find(provider);

    /// <summary>Signs in silently. The callback gets the success and an error message.</summary>
    public abstract void Authenticate(Action<bool, string> callback);

    /// <summary>Opens an interactive sign-in.</summary>
    public abstract void LogIn(Action<bool, string> callback);

    public virtual void LogOut() => Service.SignOut(provider);

    /// <summary>Requests a new token for the account server: empty on failure, <see cref="Canceled"/> when the player declined.</summary>
    public virtual void RequestToken(Action<string> answer) => Service.RequestToken(provider, answer);

    protected void SignIn(bool isSilent, Action<ISignIn.Answer> ended) => Service.SignIn(provider, isSilent, ended);
}
