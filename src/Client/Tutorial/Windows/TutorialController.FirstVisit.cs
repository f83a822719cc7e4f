/*
 * Guides a new player from the home screen through the first upgrade to the first battles, with
 * later hints at the battle button and at tank upgrades. StartTutorialsAtGarage waits until the
 * home screen is at rest and then starts a set of routines side by side; they test for themselves
 * whether it is their turn. The first upgrade passes from BuyUpgradesTutorialAtGarage, which leads
 * to the workshop, to BuyUpgradesTutorial, which runs in its window, while LetsFightOurFirstBattle
 * waits for the result. What has been shown is remembered in flags of the player, in Told and in
 * fields of the controller.
 */
using System.Collections;
using Duskroll.Battle.Entry.Windows;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Garage.Windows;
using Duskroll.Home;
using Duskroll.Offers;
using Duskroll.Shop;
using Duskroll.Shop.Windows;
using Duskroll.Tracking;
using Duskroll.Ui.Widgets;

namespace Duskroll.Tutorial.Windows;

// Tutorial from the first battle to the next one, including the first upgrade.
public sealed partial class TutorialController
{
    private const int BattlesToKeepFighting = 5;
    /// <summary>
    /// Exclusive limit: FightTutorial hints after 5, 6, 7, 8 and 9 battles, and no longer after 10.
    /// </summary>
    private const int MaxBattlesToNudge = 10;

    /// <summary>
    /// Set once the welcome has been closed, so that a return to the home screen doesn't repeat it.
    /// </summary>
    private bool _isBuyingFirstTank;
    /// <summary>
    /// True when the message about choosing a part isn't needed any more, because it was shown or
    /// an upgrade was already bought.
    /// </summary>
    private bool _upgradeTutorialSawHostess2;
    private bool _upgradeTutorialSawHostess3;

    /// <summary>
    /// Null while the boot screen isn't the garage or has no such button.
    /// </summary>
    private static Widget? BattleButton => Find<HomeBottonBarWindow>()?.GetBelow<MainButton>();

    /// <summary>Finds a widget of the home screen, visible or not.</summary>
    private static T? Find<T>() where T : Widget => (Menus.BootScreen as GarageHome)?.GetBelow<T>(inactive: true);

    private static bool CanPayUpgrade => PayableParts.Count > 0;

    /// <summary>
    /// Names of the parts below their maximum level whose next upgrade the store would accept now.
    /// Empty without a player or tank. The list is built anew at each access, so conditions that
    /// wait on it see changes in money and levels.
    /// </summary>
    private static List<TankData.PartName> PayableParts => Player?.EquippedTank is not { } tank ? []
        : [.. tank.PartsUpgrades.Where(
            part => part.Level < tank.PartsUpgrades.GetMaxLevel(part.Name) && CanPay(tank.GetBuyablePartUpgrade(part.Name, 0)))
            .Select(static part => part.Name)];

    /// <summary>
    /// A null item, as for a part without an upgrade on offer, can't be paid.
    /// </summary>
    private static bool CanPay(Store.IBuyable? item) => item != null && App.Store.CanBuy(item) == Store.OrderError.None;

    private IEnumerator StartTutorialsAtGarage()
    {
        // Waits for the end of scene changes and fades, for the last battle's display, and for a
        // bottom bar that is active and has finished appearing. A missing bar counts as not ready.
        yield return Wait.While(
            static () => App.Instance.ChangingScene || App.ScreenOverlay.IsFading()
                || Find<HomeBottonBarWindow>() is not { ActiveInScene: true, Appearing: false } || Menus.StartBattle.IsShowingLastBattle);
        // Starts again after the player has chosen a name.
        if (Player is not { TutorialDone: true, EditUserTutorialDone: true })
            yield break;
        // Calling these methods creates the iterators without running their code; StartRoutine
        // sets them going. None waits for the one before it, so their own conditions have to keep
        // them apart.
        foreach (var steps in (IEnumerator[])
        [
            LetsBuyYourFirstTankTutorial(), BuyUpgradesTutorialAtGarage(), LetsFightOurFirstBattle(), FightSecondBattle(),
            FightTutorial(), TalkAboutDailyMissions(), LeaderboardTutorial(), TechTreeTutorial(),
            CustomsTutorial(), BattlePackTutorial(), ConsumeTutorial(), ChestTutorial(), JoinClanTutorial(), EquipFreeBuffTutorial(),
            MultiPacksTutorial(),
        ])
            StartRoutine(steps);
    }

    /// <summary>Welcomes the player.</summary>
    private IEnumerator LetsBuyYourFirstTankTutorial()
    {
        if (_isBuyingFirstTank || HasMadeAnyUpgrade || Player!.Stats.Battles > 0)
            yield break;
        Analytics.MetagameTutorial1();
        yield return ShowHostessWindow(TutorialPhase.FirstSession2);
        _isBuyingFirstTank = true;
        Analytics.MetagameTutorial6();
    }

    /// <summary>Leads to the workshop, which is mandatory if the player can pay for an upgrade.</summary>
    private IEnumerator BuyUpgradesTutorialAtGarage()
    {
        // Ends if an upgrade is made, if there is neither an order nor money for one, or after the
        // first battle.
        if (HasMadeAnyUpgrade || (!HasAnyUpgradeOrder && !CanPayUpgrade) || Player!.Stats.Battles > 0)
            yield break;
        if (!Player.HasSeenUpgradeTutorialPart1)
        {
            yield return WaitHostessWindow();
            // Set before the message, which therefore comes once. The highlight below returns at
            // each visit until an upgrade is made.
            Player.HasSeenUpgradeTutorialPart1 = true;
            yield return ShowHostessWindow(TutorialPhase.Armory1, Find<UpgradeButton>());
        }
        Highlight(Find<UpgradeButton>(), Spotlight.Manner.Must);
    }

    private IEnumerator LetsFightOurFirstBattle()
    {
        if (Player is not { EquippedTank: not null, Stats.Battles: 0 })
            yield break;
        if (!Told.FirstBattle)
        {
            // BuyUpgradesTutorialAtGarage runs at the same time under the opposite condition, so
            // the battle is not suggested before the upgrade is settled.
            yield return Wait.Until(static () => HasMadeAnyUpgrade || (!HasAnyUpgradeOrder && !CanPayUpgrade));
            Analytics.MetagameTutorial4();
            yield return ShowHostessWindow(TutorialPhase.FirstSession4, BattleButton);
            // Set after the message has closed. Later visits skip the wait and the message and go
            // straight to the highlight.
            Told.FirstBattle = true;
        }
        Highlight(BattleButton);
    }

    private IEnumerator FightSecondBattle()
    {
        if (Player is { EquippedTank: not null, Stats.Battles: 1 })
            Highlight(BattleButton);
        // Makes the method an iterator, which C# requires a yield for; the routine ends in its
        // first step.
        yield break;
    }

    /// <summary>Hints at the battle button after the fifth battle, until the tenth.</summary>
    private IEnumerator FightTutorial()
    {
        if (Player is { EquippedTank: not null, Stats.Battles: >= BattlesToKeepFighting and < MaxBattlesToNudge })
            Highlight(BattleButton, Spotlight.Manner.Nudge);
        yield break;
    }

    /// <summary>Leads through the purchase of the first upgrade until it is installed.</summary>
    private IEnumerator BuyUpgradesTutorial(UpgradeListWindow window)
    {
        // A player who comes back with an upgrade bought or on order skips the messages that he is
        // already past.
        _upgradeTutorialSawHostess2 |= HasBoughtAnyUpgrade;
        _upgradeTutorialSawHostess3 |= HasAnyUpgradeOrder;
        yield return Opened(window);
        if (!HasAnyUpgradeOrder && !CanPayUpgrade)
            yield break;
        if (!_upgradeTutorialSawHostess2)
        {
            Analytics.MetagameTutorial7();
            _upgradeTutorialSawHostess2 = true;
            yield return ShowHostessWindow(TutorialPhase.Armory2, MainOf(window));
        }
        // Repeats if the purchase is refused, since the profile then has neither an order nor an
        // upgrade again.
        while (!HasAnyUpgradeOrder && !HasMadeAnyUpgrade)
        {
            if (!CanPayUpgrade)
                yield break;
            // Selects a part that the player can pay, since the others are locked now.
            if (PayableParts is [var payable, ..] parts && !parts.Contains(window.Part))
                window.ShowPart(payable);
            // The player can't leave while the purchase is mandatory. It is undone below as soon
            // as he has bought or can no longer pay.
            SetBackBlocked(true);
            Highlight(MainOf(window), Spotlight.Manner.Must);
            // Keeps the profile of the purchase, because Player may be replaced meanwhile. The
            // handler has to be removed from the same object, and the comparison below needs the
            // old one.
            var (buyer, order) = (Player!, default(Store.Order));
            buyer.Orders.Added += Remember;
            yield return Wait.Until(static () => HasAnyUpgradeOrder || HasMadeAnyUpgrade || !CanPayUpgrade);
            buyer.Orders.Added -= Remember;
            DeactivateHighlights();
            SetBackBlocked(false);
            // The purchase is applied optimistically. If the server refuses it, the profile is fetched again.
            yield return Wait.Until(() => order is null or { IsFaulted: true } or { Answer.IsFinished: true });
            // After a refusal, waits for a newly fetched profile. The old one still contains the
            // order, and the loop would end as if it had been accepted.
            if (order?.Answer is { Valid: false })
                yield return Wait.Until(() => Player != null && Player != buyer);

            void Remember(Store.Order added) => order = added;
        }
        yield return null;
        if (!_upgradeTutorialSawHostess3)
        {
            Analytics.MetagameTutorial8();
            _upgradeTutorialSawHostess3 = true;
            yield return ShowHostessWindow(TutorialPhase.Armory3);
        }
        // The player may leave while the upgrade takes time.
        if (HasAnyUpgradeOrder)
            Highlight(MainOf(window));
        // Passes at once if the upgrade is already installed.
        yield return Wait.Until(static () => HasMadeAnyUpgrade);
        DeactivateHighlights();
        Analytics.MetagameTutorial9();
        Highlight(BackOf(window), Spotlight.Manner.Must);
    }

    private IEnumerator BuyDurozTutorial()
    {
        if (Player!.DurozTutorialDone)
            yield break;
        // Set before the message, so that it is shown once even if it is interrupted.
        Player.DurozTutorialDone = true;
        yield return ShowHostessWindow(TutorialPhase.Duroz1);
    }

    /// <summary>Explains the upgrade of a tank whose parts have all been bought.</summary>
    private IEnumerator MultiPacksTutorial()
    {
        if (Player is not { MultiPacksTutorialDone: false, MultiPacksTutorialBegin: true } player)
            yield break;
        // Cleared at the start, so that another visit doesn't run this a second time; the tutorial
        // counts as done after the message has closed.
        player.MultiPacksTutorialBegin = false;
        yield return ShowHostessWindow(TutorialPhase.MultiPacksBuyTank);
        player.MultiPacksTutorialDone = true;
        // Opens the tanks at the equipped one. If a pack for tank upgrades is active, its offer
        // follows.
        Menus.OpenTanks(player.EquippedTank?.Data);
        if (App.ConditionPackController.GetActivePack(ConditionType.TankUpgrade) is { } pack)
            OfferWindow.Open(pack);
    }
}
