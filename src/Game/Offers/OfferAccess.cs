namespace Duskroll.Offers;

public static class OfferAccess
{
    extension(App)
    {
        public static OffersStatsController OffersStats => Host.Current.Get<OffersStatsController>();
    }
}
