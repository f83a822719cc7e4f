using Duskroll.Server;

namespace Duskroll.Social.Linking;

/// <summary>The Google account. The game's server knows it by its address.</summary>
public sealed class GooglePlayPlatform() : SocialPlatform(SignInServices.Google)
{
    public override string Title => "Google";

    public override void Authenticate(Action<bool, string> callback) =>
        SignIn(isSilent: true, answer => callback(answer.Account != null, answer.Fault));

    /// <summary>He may want to be somebody else this time.</summary>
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
