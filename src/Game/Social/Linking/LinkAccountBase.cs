namespace Duskroll.Social.Linking;

/// What all links of the account to services outside have in common.
public static class LinkAccountBase
{
    public enum LinkState
    {
        /// Nobody is signed in there.
        LoginNeeded,

        /// The sign-in leads to an account, which may be another one than the player's.
        Linked,

        /// He is signed in, and the sign-in leads nowhere.
        Empty,
        Authenticating,
        Linking,
    }

    public enum LinkFail
    {
        InvalidInfos,

        /// The account has another sign-in of this kind.
        GTAlreadyLinked,

        /// The sign-in leads to another account.
        SocialAlreadyLinked,
    }

    /// The account that was last found by a sign-in.
    public sealed class ValidSocialUser
    {
        public UniqueId publicId;
        public string? socialId;
    }
}
