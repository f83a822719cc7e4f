namespace Duskroll.Services.Modules.AdsModule;

public sealed partial class Ads
{
    /// <summary>Which advertisements are shown to whom, and how often.</summary>
    public sealed class AdsConfig
    {
        public bool enable = true;

        /// <summary>Providers are made ready at the start, and whenever the settings change.</summary>
        public bool autoInitProviders = true;

        /// <summary>The provider of questionnaires comes first.</summary>
        public bool surveyEnable = true;
        public int surveyMaxPerSession = 1;

        public bool intersitialsEnable = true;
        public bool intersitialsAllowFirstSession = true;
        public bool intersitialsShowForPayingUser;
        public int interstitialsMinIntervalSec = 2;

        /// <summary>0 for no limit.</summary>
        public int interstitialsMaxImpressionsPerSession = 5;
        public bool interstitialPrioritizeCrosspromo;

        /// <summary>A campaign for our own games, which each player sees once.</summary>
        public bool crossPromoOpeningOneTimeAdEnable;
        public string crossPromoOpeningOneTimeAdCurrentCampaign = "";

        public bool videosEnable = true;
        public bool videosAllowFirstSession = true;

        /// <summary>Who pays sees only what speaks for our own games, unless this is set.</summary>
        public bool videosShowRegularForPayingUser;
        public bool videosPrioritizeCrosspromo;
        public int videosMaxImpressionsPerSession;

        public ProviderPriorities providers = new();
        public ProviderPriorities crosspromoProviders = new();

        /// <summary>By the provider's id, and the name of the value.</summary>
        public Dictionary<string, Dictionary<string, string>> providersSetup = [];
    }

    /// <summary>The ids of those who may show something, the best first.</summary>
    public sealed class ProviderPriorities
    {
        public List<string> videos = [];
        public List<string> interstitials = [];
    }
}
