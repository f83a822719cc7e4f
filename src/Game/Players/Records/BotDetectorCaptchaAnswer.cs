namespace Duskroll.Players.Records;

/// <summary>What became of an answered captcha.</summary>
public sealed class BotDetectorCaptchaAnswer
{
    public bool valid, banned;
}
