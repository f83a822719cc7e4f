using Duskroll.Players.Records;
using Duskroll.Server.Routes;

namespace Duskroll.Server;

public sealed partial class MetagameHandlerClient
{
    /// <summary>Answers the captcha that a suspected bot has to solve. Unlike with other requests, a lost connection is reported as an
    /// error.</summary>
    public CoroutineTask<BotDetectorCaptchaAnswer> ClearBotFlag(string captchaAnswer) =>
        this.StartTask<BotDetectorCaptchaAnswer>(Request(
            MetagameHandler.ClearBotFlag,
            Hold.Profile,
            () => CreateMessage(("userId", SignedIn.PublicId), ("answer", captchaAnswer)),
            reply => Json.Read<BotDetectorCaptchaAnswer>(reply)!,
            _ => new BotDetectorCaptchaAnswer()));
}
