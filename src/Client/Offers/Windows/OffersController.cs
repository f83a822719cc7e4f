using Duskroll.Battle.Net;
using Duskroll.Engine.Storage;
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Ui;

namespace Duskroll.Offers.Windows;

/// <summary>Offers VIP after battles to players who never had it, with growing intervals.</summary>
public sealed class OffersController : HomeController
{
    public const string NextBattleToShowKey = "NextBattleToShow";
    public const string OffersShownKey = "OffersShown";
    public const string LastOfferShownKey = "LastOfferShown";
    public const string SecondLastOfferShownKey = "SecondLastOfferShown";

    private const int Slots = 6;

    public override void OnGarageHomeShown()
    {
        if (App.LastBattle is not { IsKnown: false } battle)
            return;
        battle.IsKnown = true;
        // The tutorial for the first crate has priority.
        if (App.UserProfile is { ChestsTutorialDone: false })
            return;
        if (App.ScreenManager is not { } menus || VipAfterBattleWindow.Pack == null || !IsDue)
            return;
        menus.EnqueueOffer<VipAfterBattleWindow>(
            WindowPriority.High1,
            // Another battle may have been fought while the window was queued.
            static window => window.SetUp(App.LastBattle!, isHeld: Read(OffersShownKey) == 0),
            static () => App.UserProfile is { HasBeenVip: false },
            "VIP", MarkShown);
    }

    /// <summary>True when the player has fought enough battles since the last offer.</summary>
    public static bool IsDue => App.UserProfile is { HasVip: false, HasBeenVip: false } profile
        && profile.Stats.Battles >= (Read(OffersShownKey) == 0 ? profile.Data.BattlesForFirstOffer : Read(NextBattleToShowKey));

    /// <summary>Starts the pause until the next offer. From the fourth one on, each is a battle longer than the one before.</summary>
    public static void MarkShown()
    {
        var (profile, shown) = (App.UserProfile!, Read(OffersShownKey));
        var pause = shown < 2 ? profile.Data.BattlesForSecondAndThirdOffers : profile.Data.BattlesForOtherOffers;
        if (shown > 2)
            pause = new() { Min = pause.Min + shown + 1, Max = pause.Max + shown + 1 };
        // The first three offers take the first slots, and later ones avoid the last two.
        var (last, secondLast) = (Read(LastOfferShownKey), Read(SecondLastOfferShownKey));
        var slots = Enumerable.Range(0, Slots).Where(slot => slot != last && slot != secondLast).ToList();
        Write(SecondLastOfferShownKey, last);
        Write(LastOfferShownKey, shown <= 2 ? shown : slots[RandomGenerator.Shared.Range(0, slots.Count)]);
        Write(NextBattleToShowKey, profile.Stats.Battles + pause.RandomInt);
        Write(OffersShownKey, shown + 1);
    }

    private static int Read(string key) => Host.Current.Get<Preferences>().GetInt(App.UserProfile!.KeyOf(key));

    private static void Write(string key, int value) => Host.Current.Get<Preferences>().Set(App.UserProfile!.KeyOf(key), value);
}
