namespace Duskroll.Services.Modules.AdsModule;

public sealed partial class Ads
{
    /// <summary>Rules for showing ads.</summary>
    public sealed class AdsConfig
    {
        public bool enable = true;

        /// <summary>Initializes the providers at the start and when the configuration changes.</summary>
        public bool autoInitProviders = true;

        /// <summary>Adds the provider of surveys with the highest priority.</summary>
        public bool surveyEnable = true;
        public int surveyMaxPerSession = 1;

        public bool intersitialsEnable = true;
        public bool intersitialsAllowFirstSession = true;
        public bool intersitialsShowForPayingUser;
        public int interstitialsMinIntervalSec = 2;

        /// <summary>0 means no limit.</summary>
        public int interstitialsMaxImpressionsPerSession = 5;
        public bool interstitialPrioritizeCrosspromo;

        /// <summary>An ad for the maker's own games that each player sees once.</summary>
        public bool crossPromoOpeningOneTimeAdEnable;
        public string crossPromoOpeningOneTimeAdCurrentCampaign = "";

        public bool videosEnable = true;
        public bool videosAllowFirstSession = true;

        /// <summary>Otherwise paying players only see ads for the maker's own games.</summary>
        public bool videosShowRegularForPayingUser;
        public bool videosPrioritizeCrosspromo;
        public int videosMaxImpressionsPerSession;

        public ProviderPriorities providers = new();
        public ProviderPriorities crosspromoProviders = new();

        /// <summary>Values by provider id and name.</summary>
        public Dictionary<string, Dictionary<string, string>> providersSetup = [];
    }

    /// <summary>Provider ids, in order of priority.</summary>
    public sealed class ProviderPriorities
    {
        public List<string> videos = [];
        public List<string> interstitials = [];
    }
}
