namespace Duskroll.Services.Modules.AdsModule;

public sealed partial class Ads
{
    /// Which advertisements are shown to whom, and how often.
    public sealed class AdsConfig
    {
        public bool enable = true;

        /// Providers are made ready at the start, and whenever the settings change.
        public bool autoInitProviders = true;

        /// The provider of questionnaires comes first.
        public bool surveyEnable = true;
        public int surveyMaxPerSession = 1;

        public bool intersitialsEnable = true;
        public bool intersitialsAllowFirstSession = true;
        public bool intersitialsShowForPayingUser;
        public int interstitialsMinIntervalSec = 2;

        /// 0 for no limit.
        public int interstitialsMaxImpressionsPerSession = 5;
        public bool interstitialPrioritizeCrosspromo;

        /// A campaign for our own games, which each player sees once.
        public bool crossPromoOpeningOneTimeAdEnable;
        public string crossPromoOpeningOneTimeAdCurrentCampaign = "";

        public bool videosEnable = true;
        public bool videosAllowFirstSession = true;

        /// Who pays sees only what speaks for our own games, unless this is set.
        public bool videosShowRegularForPayingUser;
        public bool videosPrioritizeCrosspromo;
        public int videosMaxImpressionsPerSession;

        public ProviderPriorities providers = new();
        public ProviderPriorities crosspromoProviders = new();

        /// By the provider's id, and the name of the value.
        public Dictionary<string, Dictionary<string, string>> providersSetup = [];
    }

    /// The ids of those who may show something, the best first.
    public sealed class ProviderPriorities
    {
        public List<string> videos = [];
        public List<string> interstitials = [];
    }
}
