/*
 * Follows the player's rank and reports achievements to the linked Google Play account. Each
 * finished server sync leads to RegisterEvents, which moves the rank subscription to the current
 * profile and reports at once; later changes of rank report again through the same method.
 */
using Duskroll.Career;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Social.Linking;

namespace Duskroll.Social;

/// <summary>Reports reached ranks as achievements to the player's linked platform account.</summary>
public sealed class AchievementManager : Component
{
    private LocalProfile? _profile;

    [Unused]
    public static void SortRanks() =>
        GameData.Current.RankAchievements.Sort(static (one, other) => one.UnlockedRank.CompareTo(other.UnlockedRank));

    /// <summary>Called whenever the profile was loaded from the server.</summary>
    public void RegisterEvents()
    {
        // The sync may keep the same profile object, and a second subscription to it would report
        // twice for each rank. A replaced profile must no longer call this component.
        _profile?.RankChanged -= OnRankChanged;
        _profile = App.UserProfile;
        if (_profile == null)
            return;
        _profile.RankChanged += OnRankChanged;
        OnRankChanged();
    }

    public void OnRankChanged()
    {
        // Lost reports are repeated with the next rank or profile.
        if (App.UserProfile is not { } profile || GooglePlayLinkAccount.AccountInstance is not { } account)
            return;
        // The rank itself is included. With achievements at ranks 3, 5 and 6, a player of rank 5
        // has 3 and then 5 reported.
        foreach (var achievement in GameData.Current.RankAchievements.Where(achievement => profile.Rank >= achievement.UnlockedRank)
            .OrderBy(achievement => achievement.UnlockedRank))
            account.ReportAchievementProgress(achievement.AchievementId, 100);
    }

    protected override void OnCreated() => App.ServerSyncDone += RegisterEvents;

    protected override void OnDestroyed()
    {
        // App's event would otherwise keep calling the destroyed component.
        App.ServerSyncDone -= RegisterEvents;
        _profile?.RankChanged -= OnRankChanged;
    }

    [RecordFolder("achievements")]
    public sealed class RankAchievement : DataRecord
    {
        private RankData _unlockedRank = null!;
        private string _idGooglePlay = "";

        private string _idGameCenter = "";

        public RankData UnlockedRank => _unlockedRank;

        public string AchievementId => _idGooglePlay;

        /// <summary>Not reported: that service isn't supported.</summary>
        [Unused]
        public string GameCenterId => _idGameCenter;
    }
}
