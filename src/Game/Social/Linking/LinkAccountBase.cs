namespace Duskroll.Social.Linking;

/// <summary>What all links of the account to services outside have in common.</summary>
public static class LinkAccountBase
{
    public enum LinkState
    {
        /// <summary>Nobody is signed in there.</summary>
        LoginNeeded,

        /// <summary>The sign-in leads to an account, which may be another one than the player's.</summary>
        Linked,

        /// <summary>He is signed in, and the sign-in leads nowhere.</summary>
        Empty,
        Authenticating,
        Linking,
    }

    public enum LinkFail
    {
        InvalidInfos,

        /// <summary>The account has another sign-in of this kind.</summary>
        GTAlreadyLinked,

        /// <summary>The sign-in leads to another account.</summary>
        SocialAlreadyLinked,
    }

    /// <summary>The account that was last found by a sign-in.</summary>
    public sealed class ValidSocialUser
    {
        public UniqueId publicId;
        public string? socialId;
    }
}
