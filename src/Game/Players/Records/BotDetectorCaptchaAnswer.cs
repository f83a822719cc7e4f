namespace Duskroll.Players.Records;

/// What became of an answered captcha.
public sealed class BotDetectorCaptchaAnswer
{
    public bool valid, banned;
}
