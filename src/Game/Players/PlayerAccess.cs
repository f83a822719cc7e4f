using Duskroll.Data;
using Duskroll.Players.Records;
using Duskroll.Services.Ads;
using Duskroll.Services.Modules;

namespace Duskroll.Players;

public static class PlayerAccess
{
    extension(App)
    {
        /// <summary>The signed-in player; null until the first profile has been loaded.</summary>
        public static LocalProfile? UserProfile
        {
            get => Player.Profile;
            set => Player.Profile = value;
        }

        /// <summary>The game's balance.</summary>
        public static UserLocalProfileData UserProfileData => GameData.Current.Balance;

        /// <summary>Game modes that the server offers to this player.</summary>
        public static CurrentPlayingModes PlayingModes => Host.Current.Get<CurrentPlayingModes>();

        public static IProfileServer? ProfileServer => Host.Current.Find<IProfileServer>();

        /// <summary>Shows notifications; null in scenes without any.</summary>
        public static IGameEventsController? GameEvents => Host.Current.Scenes.Find<IGameEventsController>();

        /// <summary>Raised when a reward has added a day to the check-in calendar.</summary>
        public static Action? RefreshCheckinEvt
        {
            get => Player.RefreshCheckin;
            set => Player.RefreshCheckin = value;
        }

        /// <summary>Creates the signed-in player's profile from the server's record. If the record is invalid, this throws and the former
        /// profile stays.</summary>
        public static void InitializeUserProfile(UserProfile record)
        {
            var former = Player.Profile;
            Player.Profile = record.CreateLocal(GameData.Current.Balance);
            Player.Profile.CopyPendingNotices(former);
            if (Player.Profile.IsOtherThan(former))
                Host.Current.Remove<IPlayerState>();
            App.ClanWar = record.clanWar;
            App.ClanWarDate = record.clanWarDate;
            App.PlayingModes.Reset();
            foreach (var mode in record.playModes ?? [])
                App.PlayingModes.AddPlayingMode(new(mode));
            // Ads are only initialized after the player has answered the consent question.
            GDPRHelper.OnConsentResolvedAction -= BeginAds;
            if (GDPRHelper.ShouldAskForConsent())
                GDPRHelper.OnConsentResolvedAction += BeginAds;
            else
                BeginAds(GDPRHelper.GDPRConsentStatus.ConsentGranted);
        }

        public static void NotifictionRefreshCheckin() => Player.RefreshCheckin?.Invoke();
    }

    private static void BeginAds(GDPRHelper.GDPRConsentStatus status) => AdsManager.Initialize(Player.Profile!);

    private static SignedInPlayer Player => Host.Current.Get<SignedInPlayer>();

    /// <summary>Holds the signed-in player and updates his profile each frame.</summary>
    private sealed class SignedInPlayer
    {
        public SignedInPlayer()
        {
            App.Instance.Object.Add(new Timers(this));
            App.DayBegan += () => Profile?.Touch();
        }

        public LocalProfile? Profile { get; set; }

        public Action? RefreshCheckin { get; set; }
    }

    private sealed class Timers(SignedInPlayer player) : Component
    {
        protected override void OnFrame() => player.Profile?.Update();
    }
}
