namespace Duskroll.Social.Legions;

public static class LegionAccess
{
    extension(App)
    {
        public static ClanWarData ClanWarData => Host.Current.Get<ClanWarData>();
    }
}
