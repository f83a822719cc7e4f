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

    private static Preferences Kept => Host.Current.Get<Preferences>();

    public override void OnGarageHomeShown()
    {
        if (App.LastBattle is not { IsKnown: false } battle)
            return;
        battle.IsKnown = true;
        // The tutorial for the first crate has priority.
        if (App.UserProfile is { ChestsTutorialDone: false })
            return;
        if (App.ScreenManager is not { } menus || VipAfterBattleWindow.Pack == null || !IsDue(out var isFirst))
            return;
        menus.EnqueueOffer<VipAfterBattleWindow>(
            WindowPriority.High1,
            // Another battle may have been fought while the window was queued.
            window => window.SetUp(App.LastBattle!, isFirst),
            static () => App.UserProfile is { HasBeenVip: false },
            "VIP");
    }

    /// <summary>True when the next offer is due; counts it as shown.</summary>
    public static bool IsDue(out bool isFirst)
    {
        isFirst = false;
        if (App.UserProfile is not { HasVip: false, HasBeenVip: false } profile)
            return false;
        var (battles, data, shown) = (profile.Stats.Battles, profile.Data, Kept.GetInt(OffersShownKey));
        var due = Kept.GetInt(NextBattleToShowKey, battles);
        var most = data.BattlesForFirstOffer + (int)data.BattlesForSecondAndThirdOffers.Max + (int)data.BattlesForOtherOffers.Max;
        switch (shown)
        {
            case 0 when battles >= data.BattlesForFirstOffer:
                isFirst = true;
                SaveNext(shown, 0, null, battles + data.BattlesForSecondAndThirdOffers.RandomInt);
                return true;
            case 1 when battles >= due:
                SaveNext(shown, 1, Kept.GetInt(LastOfferShownKey), battles + data.BattlesForSecondAndThirdOffers.RandomInt);
                return true;
            case 2 when battles >= due:
                SaveNext(shown, 2, Kept.GetInt(LastOfferShownKey, 1), battles + data.BattlesForOtherOffers.RandomInt);
                return true;
        }
        if (battles < due || (shown <= 2 && battles <= most))
            return false;
        // Avoids the last two slots. Each interval is a battle longer than the one before.
        var (last, secondLast) = (Kept.GetInt(LastOfferShownKey), Kept.GetInt(SecondLastOfferShownKey));
        var slots = Enumerable.Range(0, Slots).Where(slot => slot != last && slot != secondLast).ToList();
        var pause = new Utils.Range { Min = data.BattlesForOtherOffers.Min + shown + 1, Max = data.BattlesForOtherOffers.Max + shown + 1 };
        SaveNext(shown, slots[RandomGenerator.Shared.Range(0, slots.Count)], last, battles + pause.RandomInt);
        return true;
    }

    private static void SaveNext(int shown, int slot, int? former, int next)
    {
        if (former is { } last)
            Kept.Set(SecondLastOfferShownKey, last);
        Kept.Set(LastOfferShownKey, slot);
        Kept.Set(NextBattleToShowKey, next);
        Kept.Set(OffersShownKey, shown + 1);
    }
}
