namespace Duskroll.Social.Linking;

/// <summary>Has the links of the run begin with it: they find out by themselves whether somebody is signed in.</summary>
public static class AccountPlatformLoader
{
    public static void Load()
    {
        FacebookLinkAccount.Create();
        GooglePlayLinkAccount.Create();
    }
}
