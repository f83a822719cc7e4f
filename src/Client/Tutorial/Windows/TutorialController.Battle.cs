/*
 * Runs the hints around the choice of battles: the first two battles, equipping cards, shells, and
 * the path from a suggestion of the advisor to the next battle. The routines check their
 * conditions, wait until their window has opened, and then highlight a control or let the hostess
 * speak. Progress is kept in flags of the player and in Told, which HasHintAtEntry reads as well.
 * For the advisor, Advise sets three flags; FollowAdvice uses up the first two, and
 * TankAdvisorBattleHint the third once those are cleared.
 */
using System.Collections;
using Duskroll.Battle.Entry.Windows;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Garage;
using Duskroll.Garage.Windows;
using Duskroll.Players;
using Duskroll.Shop;
using Duskroll.Tracking;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Tutorial.Windows;

// Tutorial for cards and shells, and for the advisor's suggestions.
public sealed partial class TutorialController
{
    /// <summary>
    /// Pending until FollowAdvice has highlighted the button of the suggested item.
    /// </summary>
    private bool _showGameGuideFocusTip;
    /// <summary>
    /// Pending until the suggestion has been carried out, which may take more than one visit to a
    /// window.
    /// </summary>
    private bool _showGameGuideBackButtonTip;
    private bool _showGameGuideGoToBattleTip;
    private Store.IBuyable? _advised;
    /// <summary>
    /// True when the suggested upgrade is to be claimed rather than bought; it decides which event
    /// completes the advice.
    /// </summary>
    private bool _isClaimAdvised;

    /// <summary>True when the choice of battles has something to explain. The battle button opens it then.</summary>
    public static bool HasHintAtEntry => Player is { TutorialDone: true } player
        && (player.Stats.Battles <= 1 || (!Told.Cards && WantsCards(player) && HasPackedNone) || (!Told.Shells && WantsShells(player)));

    private static ToldOnce Told => Host.Current.Get<ToldOnce>();

    public void GameGuideAdviseUpgradeBuy(TankData.Item.BuyablePartUpgrade upgrade) => Advise(upgrade);

    public void GameGuideAdviseUpgradeClaim(TankData.Item.BuyablePartUpgrade upgrade)
    {
        Advise(upgrade);
        // Has to follow Advise, which resets it.
        _isClaimAdvised = true;
    }

    public void GameGuideAdviseObject(Store.IBuyable? item) => Advise(item);

    private static bool WantsCards(LocalProfile player) =>
        player is { UnlockedPowerUps: true, PowerUpsTutorialDone: false, ChestsTutorialDone: true } && HasFreeCard(player);

    /// <summary>
    /// A card counts if its tier isn't above the player's highest tank tier and at least one copy
    /// is free.
    /// </summary>
    private static bool HasFreeCard(LocalProfile player) =>
        GameData.Current.Cards.Any(card => card.Tier <= player.MaxTankTier && player.CountFree(card) > 0);

    private static bool WantsShells(LocalProfile player) => player is { UnlockedAmmo: true, AmmoTutorialDone: false };

    /// <summary>A card in the loadout means that the player knows how to equip one.</summary>
    private static bool HasPackedNone => Enumerable.Range(0, Profile.LoadoutSlots).All(IsEmpty);

    /// <summary>
    /// A missing deck, a deck that is too short and an empty entry all count as an empty slot.
    /// </summary>
    private static bool IsEmpty(int slot) => Player!.BattleDeck?.ElementAtOrDefault(slot) == null;

    private IEnumerator FirstBattleHint(LevelSelectController window)
    {
        if (Player!.Stats.Battles != 0)
            yield break;
        yield return Opened(window);
        // Leaves precedence to the first upgrade. The battle is highlighted once an upgrade is
        // made, or when none is ordered and none can be paid.
        yield return Wait.Until(static () => HasMadeAnyUpgrade || (!HasAnyUpgradeOrder && !CanPayUpgrade));
        Analytics.MetagameTutorial5();
        Highlight(MainOf(window));
    }

    private IEnumerator SecondBattleHint(LevelSelectController window)
    {
        yield return Opened(window);
        if (Player!.Stats.Battles == 1)
            Highlight(MainOf(window));
    }

    /// <summary>Highlights the empty slots one after the other. Only the first card is required.</summary>
    private IEnumerator PowerUpsEquipTutorial(LevelSelectController window)
    {
        // The first card completes the tutorial and makes WantsCards false. KeepsShowingCards lets
        // the remaining slots be highlighted all the same.
        if (!WantsCards(Player!) && !Told.KeepsShowingCards)
            yield break;
        yield return Opened(window);
        if (!Told.Cards && HasPackedNone)
        {
            // Set before the message, so that HasHintAtEntry no longer counts the cards as
            // unexplained.
            Told.Cards = true;
            yield return ShowHostessWindow(TutorialPhase.PowerUps, window.CardSlots[0]);
        }
        for (var slot = 0; slot < Profile.LoadoutSlots; slot++)
        {
            var place = slot;
            if (!HasFreeCard(Player!))
                break;
            if (IsEmpty(slot))
                Highlight(window.CardSlots[slot]);
            // A slot that is already filled doesn't hold up the loop, and its card completes the
            // tutorial too.
            yield return Wait.While(() => IsEmpty(place));
            DeactivateHighlights();
            FinishCards();
        }
        // Reached when all slots are done or the free cards have run out. A routine that is
        // stopped earlier leaves the flag set, and the next visit goes on.
        Told.KeepsShowingCards = false;
    }

    /// <summary>Highlights a card to choose until the slots are full or no cards are left.</summary>
    private IEnumerator PowerUpsChoiceTutorial(QuickEquipPowerUpCards window)
    {
        if (!WantsCards(Player!) && !Told.KeepsShowingCards)
            yield break;
        yield return Opened(window);
        while (IsEmpty(window.Slot) && HasFreeCard(Player!))
        {
            Highlight(window.FirstFree);
            var slot = window.Slot;
            // Ends when the slot is filled or the player selects another one. Just the former
            // counts as progress; the latter highlights a card again for the new slot.
            yield return Wait.While(() => IsEmpty(slot) && window.Slot == slot);
            if (!IsEmpty(slot))
                FinishCards();
            DeactivateHighlights();
            // The window selects the next slot.
            yield return null;
        }
        // The selected slot is full or no card is left, so the way out is shown.
        Highlight(window.GetBelow<CloseButton>());
    }

    /// <summary>
    /// Completes the card tutorial with the first card. Later calls return at once, so the event is
    /// reported a single time.
    /// </summary>
    private static void FinishCards()
    {
        if (Player!.PowerUpsTutorialDone)
            return;
        Player.PowerUpsTutorialDone = Told.KeepsShowingCards = true;
        Analytics.FinishPowerUpsTutorial();
    }

    private IEnumerator AmmoTutorial(LevelSelectController window)
    {
        if (!WantsShells(Player!))
            yield break;
        yield return Opened(window);
        Told.Shells = true;
        yield return ShowHostessWindow(TutorialPhase.Ammo, window.AmmoSlots[0]);
        // Set after the message has closed. If the routine is stopped before, the explanation can
        // come again when the window opens.
        Player!.AmmoTutorialDone = true;
        Analytics.FinishAmmoTutorial();
    }

    /// <summary>
    /// Starts the chain of hints over, even if an earlier suggestion hasn't been followed to its
    /// end.
    /// </summary>
    private void Advise(Store.IBuyable? item)
    {
        _showGameGuideFocusTip = _showGameGuideBackButtonTip = _showGameGuideGoToBattleTip = true;
        (_advised, _isClaimAdvised) = (item, false);
    }

    /// <summary>Highlights what the advisor has suggested, then the back button.</summary>
    private IEnumerator FollowAdvice(StageWindow window)
    {
        if (!_showGameGuideFocusTip && !_showGameGuideBackButtonTip)
            yield break;
        yield return Opened(window);
        var region = window.GetBelow<BuyButtonWindow>()!;
        if (_showGameGuideFocusTip)
            Highlight(MainOf(region));
        // The button is highlighted once for a suggestion. A later visit with the back hint still
        // pending goes straight to waiting for the purchase.
        _showGameGuideFocusTip = false;
        if (!_showGameGuideBackButtonTip)
            yield break;
        var isDone = false;
        region.PressedBuyButton += Pressed;
        region.SuccessOnBuying += Bought;
        try
        {
            yield return Wait.Until(() => isDone);
        }
        finally
        {
            // Runs also when the routine is disposed while it waits, so that the handlers don't
            // stay on the region.
            region.PressedBuyButton -= Pressed;
            region.SuccessOnBuying -= Bought;
        }
        _showGameGuideBackButtonTip = false;
        DeactivateHighlights();
        Highlight(BackOf(window));

        // For an upgrade to buy, pressing the button is enough. The |= keeps an earlier success
        // when another press doesn't match.
        void Pressed(BuyButtonWindow.BuyRegionVeding kind) =>
            isDone |= kind == BuyButtonWindow.BuyRegionVeding.Upgrade && _advised is TankData.Item.BuyablePartUpgrade && !_isClaimAdvised;

        // Compares the kind and not the item: after advice to buy a tank, any bought tank
        // completes it. An upgrade completes it here if a claim was suggested.
        void Bought(Store.Order order) => isDone |= order.Buyable switch
        {
            TankData.Item => _advised is TankData.Item,
            TankCustomsData.Item => _advised is TankCustomsData.Item,
            TankData.Item.BuyablePartUpgrade => _isClaimAdvised,
            _ => false,
        };
    }

    private IEnumerator TankAdvisorBattleHint(LevelSelectController window)
    {
        if (_showGameGuideFocusTip || _showGameGuideBackButtonTip || !_showGameGuideGoToBattleTip)
            yield break;
        // Cleared before the wait, so the hint isn't repeated if the window closes too early.
        _showGameGuideGoToBattleTip = false;
        yield return Opened(window);
        Highlight(MainOf(window));
    }

    /// <summary>Explanations that have been shown since the start of the game.</summary>
    private sealed class ToldOnce : IPlayerState
    {
        public bool FirstBattle { get; set; }

        public bool Cards { get; set; }

        public bool Shells { get; set; }

        public bool Crate { get; set; }

        /// <summary>True while the remaining slots are highlighted.</summary>
        public bool KeepsShowingCards { get; set; }
    }
}
