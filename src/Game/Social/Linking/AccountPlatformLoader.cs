namespace Duskroll.Social.Linking;

/// <summary>Creates the account links at startup; they sign in silently.</summary>
public static class AccountPlatformLoader
{
    public static void Load()
    {
        FacebookLinkAccount.Create();
        GooglePlayLinkAccount.Create();
    }
}
