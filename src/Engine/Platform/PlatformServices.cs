namespace Duskroll.Engine.Platform;

/// <summary>What a phone's system offers a game beside screen and sound. A desktop has none of it: each service says so, or keeps
/// what it was told, until one is put in its place.</summary>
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
