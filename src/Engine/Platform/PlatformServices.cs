namespace Duskroll.Engine.Platform;

/// <summary>Services of a phone's operating system. The defaults for the desktop report that they are unavailable, or only record their
/// calls.</summary>
public sealed class PlatformServices
{
    public IBilling Billing { get; set; } = new NoBilling();

    public IAds Ads { get; set; } = new NoAds();

    public ISignIn SignIn { get; set; } = new NoSignIn();

    public INotifications Notifications { get; set; } = new KeptNotifications();

    public IAchievements Achievements { get; set; } = new KeptAchievements();

    public IConsent Consent { get; set; } = new KeptConsent();

    public IAnalytics Analytics { get; set; } = new KeptAnalytics();

    public ISharing Sharing { get; set; } = new CopiedSharing();

    public IHaptics Haptics { get; set; } = new KeptHaptics();
}
