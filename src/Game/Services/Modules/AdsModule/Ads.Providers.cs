/*
 * Holds the strings that a provider's Id is compared with in the priority lists and in the code
 * table of AdsAnalytics. The priority lists are matched with case, while AdsAnalytics lowers the
 * case first, so these ids must stay in lower case.
 */
namespace Duskroll.Services.Modules.AdsModule;

// Provider ids in the configuration and in analytics.
public sealed partial class Ads
{
    public const string KeyProviderAdColony = "adcolony";
    public const string KeyProviderAdMob = "admob";
    public const string KeyProviderAppLovin = "applovin";
    public const string KeyProviderChartboost = "chartboost";
    public const string KeyProviderCrossPromo = "xp";
    public const string KeyProviderFacebook = "facebook";
    public const string KeyProviderFlurry = "flurry";
    public const string KeyProviderHeyzap = "heyzap";
    public const string KeyProviderInMobi = "inmobi";
    public const string KeyProviderIronSource = "ironsource";
    public const string KeyProviderLeadbolt = "leadbolt";
    public const string KeyProviderMoPub = "mopub";
    public const string KeyProviderStartapp = "startapp";
    /// <summary>
    /// With surveyEnable, InitializeInstanceProviders puts this id first among the videos.
    /// </summary>
    public const string KeyProviderSurvey = "survey";
    public const string KeyProviderTopPromo = "toppromo";
    public const string KeyProviderUnityAds = "unityads";
    public const string KeyProviderVungle = "vungle";
}
