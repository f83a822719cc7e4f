using Duskroll.Crates;
using Duskroll.Engine.Platform;
using Duskroll.Engine.Storage;
using Duskroll.Engine.Web;
using Duskroll.Players;
using Duskroll.Server;
using Duskroll.Services.Modules;
using Duskroll.Tracking;

namespace Duskroll.Services;

/// <summary>Asks players to rate the game after certain numbers of battles, and rewards them with a crate.</summary>
public sealed partial class AppRater
{
    private const string ConfigKey = "AppRater";

    /// <summary>Time until the crate is requested again after a failure.</summary>
    private static readonly TimeSpan _pause = TimeSpan.FromMinutes(5);

    private static readonly int[] _battlesNeededToAsk = [5, 30, 80, 150, 250, 500, 1000];

    private string _appleStoreUrl = "";
    private string _googlePlayUrl = "";
    private bool _isAskingForCrate;
    private DateTime _nextTry;

    public enum Reward
    {
        None = 0,

        /// <summary>The crate was given, but the player hasn't seen it yet.</summary>
        Given = 1,
        Seen = 2,
    }

    public static string AppleStoreUrl
    {
        get => Current._appleStoreUrl;
        set => Current._appleStoreUrl = value;
    }

    public static string GooglePlayUrl
    {
        get => Current._googlePlayUrl;
        set => Current._googlePlayUrl = value;
    }

    /// <summary>The game's store page for this device; empty when there is none.</summary>
    public static string StoreUrl => CurrentConfig.GetOSUrl() ?? "";

    public static bool AcceptedToRate => Preferences.GetInt(SaveTag.AskedForRating) > 0;

    [Unused]
    public static bool DidNotRate => Preferences.GetInt(SaveTag.AskedForRating) < 0;

    public static Reward ReviewRewardStatus
    {
        get => (Reward)Preferences.GetInt(SaveTag.HasGiveReviewReward);
        set => Preferences.Set(SaveTag.HasGiveReviewReward, (int)value);
    }

    private static AppRater Current => Host.Current.Get<AppRater>();

    private static Preferences Preferences => Host.Current.Get<Preferences>();

    private static Config CurrentConfig => RemoteConfig.Get(ConfigKey, Config.Default);

    /// <summary>Returns whether the question is shown. It needs a connection and a store page.</summary>
    public static bool AskForRating(int battles) =>
        ShouldAskForRating(battles) && CurrentConfig is { Enabled: true } config && StoreUrl.Length > 0
        && Host.Current.Get<Device>().Reachability != Reachability.None && AskForReview(config, battles);

    /// <summary>Asks once after each of these numbers of battles, until the player has agreed.</summary>
    public static bool ShouldAskForRating(int battles) =>
        !AcceptedToRate && _battlesNeededToAsk.Contains(battles) && Preferences.GetInt(SaveTag.LastBattleAsked, -1) != battles;

    /// <summary>Requests the crate for rating the game, as soon as there is a free slot.</summary>
    public static void GiveReviewReward()
    {
        var (rater, now) = (Current, Host.Current.Clock.UtcNow);
        if (rater._isAskingForCrate || now < rater._nextTry || !AcceptedToRate || ReviewRewardStatus != Reward.None
            || App.UserProfile?.ChestSlots is not { } slots || slots.GetEmpty(-1) is not (>= 0 and var slot))
            return;
        rater._isAskingForCrate = true;
        App.GetMetagameHandlerClient().GiveReviewChest(slot).OnFinished((Task<bool?> given) =>
        {
            rater._isAskingForCrate = false;
            if (!given.Valid)
            {
                rater._nextTry = now + _pause;
                return;
            }
            // The player has already had the crate on another device.
            ReviewRewardStatus = given.Result == true ? Reward.Given : Reward.Seen;
            if (ReviewRewardStatus == Reward.Seen)
                return;
            // Shown like a crate that was won in a battle.
            if (App.ReviewChestData is { } crate)
                slots.AddPrize(crate);
            App.GetChestSlots().Then(static answer =>
            {
                if (answer?.chestSlots is { } now)
                    App.UserProfile?.ChestSlots?.InitializeChestSlots(now);
            });
        });
    }

    public static void OpenAppPage() => Host.Current.Get<Browser>().Open(StoreUrl);

    /// <summary>Called with the answer to whether the player likes the game.</summary>
    [Unused]
    public static void AppLikeOptionSelected(string option)
    {
        if (option != "like")
        {
            Analytics.LikeGameNoSelected();
            return;
        }
        Analytics.LikeGameYesSelected();
        AskForReview(CurrentConfig, App.UserProfile?.Stats.Battles ?? 0);
    }

    /// <summary>Called with the answer to whether the player wants to write a review.</summary>
    [Unused]
    public static void AppReviewOptionSelected(string option)
    {
        if (option != "review")
        {
            Analytics.CancelReviewSelected();
            return;
        }
        Analytics.ReviewAppSelected();
        OpenAppPage();
    }

    /// <summary>Shows the question. The number of battles only counts as used when the player has seen it.</summary>
    private static bool AskForReview(Config config, int battles) =>
        Host.Current.Scenes.Find<IRatingController>()?.AskForReview(
            config.HardMessage, () => Preferences.Set(SaveTag.LastBattleAsked, battles), Answer) == true;

    private static void Answer(bool wantsToRate)
    {
        Preferences.Set(SaveTag.AskedForRating, wantsToRate ? 1 : -1);
        if (!wantsToRate)
        {
            Analytics.CancelReviewSelected();
            return;
        }
        OpenAppPage();
        Analytics.ReviewAppSelected();
        GiveReviewReward();
    }

    private static class SaveTag
    {
        public const string AskedForRating = "AppRaterAskedForRating";
        public const string LastBattleAsked = "AppRaterLastBattleAsked";
        public const string HasGiveReviewReward = "AppRaterHasGiveRiewReward";
    }
}
