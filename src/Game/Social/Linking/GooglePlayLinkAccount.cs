/*
 * Links the player's account to a Google sign-in and reports achievements. The inherited procedure
 * passes a social id to the three overrides, but they replace it with the e-mail address, so
 * lookup, link and removal use the same key.
 */
using Duskroll.Engine.Platform;
using Duskroll.Players.Records;
using Duskroll.Server;

namespace Duskroll.Social.Linking;

/// <summary>Links the account automatically for players who are signed in.</summary>
public sealed class GooglePlayLinkAccount : LinkAccountBase<GooglePlayLinkAccount>
{
    private readonly GooglePlayPlatform _platform = new();

    public override SocialPlatform Platform => _platform;

    protected override bool HasNativeLogin => true;

    /// <summary>
    /// When the lookup finds no account, the base class calls LinkUser straight from the Empty
    /// state, without waiting for the player.
    /// </summary>
    protected override bool AutoLink => true;

    private static IAchievements Achievements => Host.Current.Get<PlatformServices>().Achievements;

    public string GetEmail() => _platform.Authenticated ? _platform.Email : "";

    /// <summary>Opens the achievements, after a sign-in if necessary.</summary>
    public void ShowAchievementsUI()
    {
        if (Achievements.IsSignedIn)
            Achievements.Show();
        else
            Authenticate();
    }

    public void ReportAchievementProgress(string id, double percent)
    {
        // Progress is dropped without a sign-in; it isn't kept here for later.
        if (Achievements.IsSignedIn)
            Achievements.Report(id, percent);
    }

    protected override Task<AccountLinkData?> GetAccount(string socialId, string acessToken) =>
        App.GetUserWithGooglePlayId(GetEmail(), acessToken);

    protected override Task<UrResponseCode> LinkAccount(string socialId, string acessToken) =>
        App.LinkGooglePlayAccount(GetEmail(), acessToken);

    protected override Task<UrResponseCode> RemoveAccount(string socialId, string acessToken) =>
        App.RemoveGooglePlayAccount(GetEmail(), acessToken);
}
