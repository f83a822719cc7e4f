namespace Duskroll.Social.Linking;

/// <summary>Types shared by all account links.</summary>
public static class LinkAccountBase
{
    public enum LinkState
    {
        /// <summary>Not signed in at the service.</summary>
        LoginNeeded,

        /// <summary>Signed in and linked to an account, possibly another one than the player's.</summary>
        Linked,

        /// <summary>Signed in, but not linked to an account.</summary>
        Empty,
        Authenticating,
        Linking,
    }

    public enum LinkFail
    {
        InvalidInfos,

        /// <summary>The player's account is linked to another sign-in of this service.</summary>
        GTAlreadyLinked,

        /// <summary>The sign-in is linked to another account.</summary>
        SocialAlreadyLinked,
    }

    /// <summary>The last account found for a sign-in; stored on this device.</summary>
    public sealed class ValidSocialUser
    {
        public UniqueId publicId;
        public string? socialId;
    }
}
