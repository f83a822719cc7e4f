namespace Duskroll.Offers;

public static class OfferAccess
{
    extension(App)
    {
        public static OffersStatsController OffersStats => Host.Current.Get<OffersStatsController>();

        public static ConditionPackController ConditionPackController => Host.Current.Get<ConditionPackController>();
    }
}
