using System.Collections;
using Duskroll.Battle.Sim;
using Duskroll.Battle.Sim.PowerUps;
using Duskroll.Data;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Platform;
using Duskroll.Ui;

namespace Duskroll.Battle.View.Hud;

/// <summary>Drawer with the player's power-up cards. Active cards stay visible when it is closed. With a keyboard it is always open until
/// all cards are used.</summary>
public sealed class GameplayBattleDeck : VerticalLayout
{
    private const float AutoOpenDelay = 0.5f;

    private Button _openButton = null!;
    private TankController? _controller;
    private List<PowerUpControllerBase> _earlierEffects = [];
    private bool _autoOpen;

    /// <summary>Keys of the cards, by slot.</summary>
    public static Key[] Keys => [Key.Q, Key.E, Key.F];

    /// <summary>Map on which the player chooses the target position of a card.</summary>
    public PowerUpPlacement? Map { get; set; }

    /// <summary>Buttons by slot of the deck.</summary>
    public PowerUpCardButton[] Cards { get; private set; } = [];

    public bool Opened { get; private set; }

    private bool IsUsedUp => Array.TrueForAll(Cards, static card => card.Finished);

    /// <summary>Effects that exist already may belong to cards that the player had played before he rejoined.</summary>
    public void Setup(TankController controller) =>
        (_controller, _earlierEffects) = (controller, Host.Scenes.FindAll<PowerUpControllerBase>());

    /// <summary>Empty slots stay empty for the whole battle.</summary>
    public void Fill(IReadOnlyList<PowerUpCardData?> deck)
    {
        foreach (var button in Cards)
        {
            button.EventActivated -= Activate;
            if (deck.ElementAtOrDefault(button.Slot) is not { } card)
            {
                // Played shortly before the connection was lost: the server's answer won't arrive any more.
                if (!button.Finished)
                    button.Disable();
                continue;
            }
            button.Init(card);
            button.EventActivated += Activate;
        }
    }

    /// <summary>Plays a card, or first opens the map if it needs a target position.</summary>
    public void Activate(PowerUpCardButton button)
    {
        if (_controller is not { IsAlive: true } tank || tank.UserProfile?.BattleDeck?.ElementAtOrDefault(button.Slot) is not { } card)
            return;
        if (card.RequiresPosition)
            Map?.Open(button.Slot, card);
        else
            Play(button.Slot, tank.Object.Position);
    }

    public void Play(int slot, Vector3 position)
    {
        if (!_controller.Exists())
            return;
        _controller.ActivateCardPowerUp(slot, position);
        Cards[slot].PowerUpRequested();
    }

    /// <summary>Handles the server's answer to a played card.</summary>
    public void Confirm(int slot, bool activated, float time)
    {
        if (Cards.ElementAtOrDefault(slot) is not { } button)
            return;
        if (activated)
            button.PowerUpActivated(time);
        else
            button.PowerUpFailed();
    }

    /// <summary>Connects a card with its effect in the world, which may be spawned before the server's answer arrives.</summary>
    public void AttachEffect(UniqueId cardId, PowerUpControllerBase effect)
    {
        if (_earlierEffects.Remove(effect) && effect.Card is { } card)
            ShowPlayed(card);
        Cards.FirstOrDefault(
            button => button is { IsPlayed: true, Finished: false, ControllerAttached: false }
                && button.CardData?.UniqueId == cardId)?.AttachController(effect);
    }

    public void PressedBattleDeckButton()
    {
        if (Opened)
            Close();
        else
            Show();
    }

    public void Show()
    {
        Opened = true;
        ShowCards();
    }

    public void Close()
    {
        Opened = false;
        ShowCards();
    }

    public void ActivateButton()
    {
        _openButton.Interactable = true;
        if (!Device.IsPhone && !IsUsedUp)
            Show();
    }

    /// <summary>Locks the deck after the tank's death, since destroyed tanks can't play cards.</summary>
    public void CloseDeckAndDeactivateButton()
    {
        _openButton.Interactable = false;
        if (Opened)
            Close();
    }

    /// <summary>Opens the drawer once, early in the battle.</summary>
    public void AutoOpen(float secondsToClose)
    {
        if (_autoOpen)
            return;
        _autoOpen = true;
        StartRoutine(OpenForAWhile(secondsToClose));
    }

    /// <summary>Plays the card of a slot, as a press on its button does.</summary>
    public void Choose(int slot)
    {
        if (Opened && Cards[slot].ActiveInScene)
            Cards[slot].ActivateButton();
    }

    protected override void Build()
    {
        (Spacing, Align, Stretch) = (10, Anchor.TopRight, false);
        Cards = [.. Keys.Select((key, slot) => new PowerUpCardButton(slot, key) { Active = false })];
        Children =
        [
            _openButton = new Button(new ButtonStyle(Look.BattlePlate with { Cut = Look.CutSmall }, Look.Ink))
            {
                Size = new(84, 64), CanFocus = false, Clicked = PressedBattleDeckButton, Active = Device.IsPhone,
                Children = [new Image(Icons.Get("arrow-down")) { Anchor = Anchor.Fill, Margins = new(14), StopsPointer = false }],
            },
            .. Cards,
        ];
    }

    protected override void OnFrame()
    {
        if (!Opened)
            ShowCards();
        else if (!Device.IsPhone && IsUsedUp)
            Close();
    }

    /// <summary>Shows a card as active that was played before the player rejoined.</summary>
    private void ShowPlayed(PowerUpCardData card)
    {
        foreach (var (slot, id) in _controller?.UserProfile?.Stats.ConsumedCards ?? [])
        {
            if (id != card.UniqueId || Cards.ElementAtOrDefault(slot) is not { Finished: true } button)
                continue;
            button.Init(card);
            button.PowerUpActivated(card.GetTime(_controller!.Effects.PowerUpTimeModifier.Current));
            return;
        }
    }

    private void ShowCards()
    {
        foreach (var card in Cards)
        {
            if (Opened ? card.CardData != null : card.Activated)
                card.Show();
            else
                card.Dismiss();
        }
    }

    private IEnumerator OpenForAWhile(float seconds)
    {
        yield return Wait.Seconds(AutoOpenDelay);
        if (_controller is not { Destroyed: false, IsAlive: true } player
            || player.UserProfile?.BattleDeck?.Exists(static card => card != null) != true)
            yield break;
        Show();
        if (!Device.IsPhone)
            yield break;
        yield return Wait.Seconds(seconds);
        if (Opened)
            Close();
    }
}
