using Duskroll.Battle.Sim.PowerUps;
using Duskroll.Data;
using Duskroll.Engine.Interface;

namespace Duskroll.Battle.View.Hud;

// The cards that the player took along.
public sealed partial class GameHud
{
    private GameplayBattleDeck _battleDeck = null!;
    private PowerUpPlacement _powerUpPlacement = null!;

    /// Fills the deck's places; an empty one stays empty for the whole battle.
    public void SetupBattleDeck(IReadOnlyList<PowerUpCardData?>? deck)
    {
        if (deck == null)
            return;
        foreach (var button in _battleDeck.Cards)
        {
            button.EventActivated -= ActivateCardPowerUp;
            if (deck.ElementAtOrDefault(button.Slot) is not { } card)
                continue;
            button.Init(card);
            button.EventActivated += ActivateCardPowerUp;
        }
    }

    /// Some cards ask first where they shall take effect.
    public void ActivateCardPowerUp(PowerUpCardButton button)
    {
        if (LocalPlayerTank is not { IsAlive: true } tank || tank.UserProfile?.BattleDeck?.ElementAtOrDefault(button.Slot) is not { } card)
            return;
        if (card.RequiresPosition)
            _powerUpPlacement.Open(button.Slot, card);
        else
            ActivateCardPowerUpWithPosition(button.Slot, tank.Object.Position);
    }

    public void ActivateCardPowerUpWithPosition(int slot, Vector3 position)
    {
        if (LocalPlayerTank is not { } tank)
            return;
        tank.ActivateCardPowerUp(slot, position);
        _battleDeck.Cards[slot].PowerUpRequested();
    }

    public void DeactivatePowerUpButton()
    {
        _battleDeck.CloseDeckAndDeactivateButton();
        _powerUpPlacement.Active = false;
    }

    public void ConfirmPowerUpActivation(int slot, bool activated, float time)
    {
        if (_battleDeck.Cards.ElementAtOrDefault(slot) is not { } button)
            return;
        if (activated)
            button.PowerUpActivated(time);
        else
            button.PowerUpFailed();
    }

    /// The card is seen at the bar of whoever played it. The player's own one follows the effect that it has on the battlefield.
    public void PowerUpCardEnergyBar(short userId, UniqueId cardId, SceneObject powerUp)
    {
        Find(userId)?.SetPowerUpCard(cardId, powerUp);
        if (userId != _localPlayerId || powerUp.Get<PowerUpControllerBase>() is not { } controller)
            return;
        _battleDeck.Cards.FirstOrDefault(button => button is { Activated: true, Finished: false, ControllerAttached: false } && button.CardData?.UniqueId == cardId)?.AttachController(controller);
    }

    private GameplayBattleDeck MakeBattleDeck() => _battleDeck = new GameplayBattleDeck { Anchor = Anchor.TopRight, Position = new(-24, -330), Width = 258 };
}
