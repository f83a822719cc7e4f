using Duskroll.Server;

namespace Duskroll.Social.Linking;

/// <summary>Sign-in with Google. The account server identifies the account by e-mail address.</summary>
public sealed class GooglePlayPlatform() : SocialPlatform(SignInServices.Google)
{
    public override string Title => "Google";

    public override void Authenticate(Action<bool, string> callback) =>
        SignIn(isSilent: true, answer => callback(answer.Account != null, answer.Fault));

    /// <summary>Signs out first, so that another account can be chosen.</summary>
    public override void LogIn(Action<bool, string> callback)
    {
        LogOut();
        SignIn(isSilent: false, answer => callback(answer.Account != null, answer.Fault));
    }

    public override void RequestToken(Action<string> answer)
    {
        if (Email == "")
            answer(Canceled);
        else
            base.RequestToken(answer);
    }
}
