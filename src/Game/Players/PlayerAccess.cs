using Duskroll.Data;
using Duskroll.Players.Records;
using Duskroll.Services.Ads;
using Duskroll.Services.Modules;

namespace Duskroll.Players;

public static class PlayerAccess
{
    extension(App)
    {
        /// <summary>The signed-in player, or null before the first profile came from the server.</summary>
        public static LocalProfile? UserProfile
        {
            get => Player.Profile;
            set => Player.Profile = value;
        }

        /// <summary>The balance and the catalogues that every profile of this run asks.</summary>
        public static UserLocalProfileData UserProfileData => GameData.Current.Balance;

        /// <summary>The modes that the server offers this player.</summary>
        public static CurrentPlayingModes PlayingModes => Host.Current.Get<CurrentPlayingModes>();

        public static IProfileServer? ProfileServer => Host.Current.Find<IProfileServer>();

        /// <summary>Shows gains, in scenes that can.</summary>
        public static IGameEventsController? GameEvents => Host.Current.Scenes.Find<IGameEventsController>();

        /// <summary>Raised when a reward brought another day of the check-in calendar.</summary>
        public static Action? RefreshCheckinEvt
        {
            get => Player.RefreshCheckin;
            set => Player.RefreshCheckin = value;
        }

        /// <summary>Signs the player of a server record in. When the record is no good, the former player stays.</summary>
        public static void InitializeUserProfile(UserProfile record)
        {
            var former = Player.Profile;
            Player.Profile = record.CreateLocal(GameData.Current.Balance);
            Player.Profile.TakeOverNotices(former);
            App.ClanWar = record.clanWar;
            App.ClanWarDate = record.clanWarDate;
            App.PlayingModes.Reset();
            foreach (var mode in record.playModes ?? [])
                App.PlayingModes.AddPlayingMode(new(mode));
            // Videos come only after the player has answered about his data.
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

    /// <summary>Who plays in this run. His fuel, rentals and coupons go on in every frame.</summary>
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
