namespace Duskroll.Players.Records;

/// <summary>Result of an answered captcha.</summary>
public sealed class BotDetectorCaptchaAnswer
{
    public bool valid, banned;
}
