using Duskroll.Players.Records;
using Duskroll.Server.Routes;

namespace Duskroll.Server;

public sealed partial class MetagameHandlerClient
{
    /// <summary>Answers the captcha of an account that is taken for a bot's. Whoever asks must know when no answer came.</summary>
    public CoroutineTask<BotDetectorCaptchaAnswer> ClearBotFlag(string captchaAnswer) =>
        this.StartTask<BotDetectorCaptchaAnswer>(Request(
            MetagameHandler.ClearBotFlag,
            Hold.Profile,
            () => CreateMessage(("userId", SignedIn.PublicId), ("answer", captchaAnswer)),
            reply => Json.Read<BotDetectorCaptchaAnswer>(reply)!,
            _ => new BotDetectorCaptchaAnswer()));
}
