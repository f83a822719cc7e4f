using System.Collections;
using Duskroll.Battle.Sim;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Platform;
using Duskroll.Ui;

namespace Duskroll.Battle.View.Hud;

/// The drawer with the cards that the player took along. A card at work stays in sight when it is closed. With a keyboard the
/// drawer stands open, as long as there is something in it: each card has its key.
public sealed class GameplayBattleDeck : VerticalLayout
{
    private const float AutoOpenDelay = 0.5f;

    private static readonly string[] _keys = ["Q", "E", "F"];

    private Button _openButton = null!;
    private TankController? _controller;
    private bool _autoOpen;

    /// The place in the list is the slot in the deck.
    public PowerUpCardButton[] Cards { get; private set; } = [];

    public bool Opened { get; private set; }

    private bool IsUsedUp => Array.TrueForAll(Cards, static card => card.Finished);

    public void Setup(TankController controller) => _controller = controller;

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

    /// A destroyed tank plays nothing.
    public void CloseDeckAndDeactivateButton()
    {
        _openButton.Interactable = false;
        if (Opened)
            Close();
    }

    /// Shows the deck once, early in the battle.
    public void AutoOpen(float secondsToClose)
    {
        if (_autoOpen)
            return;
        _autoOpen = true;
        StartRoutine(OpenForAWhile(secondsToClose));
    }

    /// Plays the card of a key, as a press on it does.
    public void Choose(int slot)
    {
        if (Opened && Cards[slot].ActiveInScene)
            Cards[slot].ActivateButton();
    }

    protected override void Build()
    {
        (Spacing, Align, Stretch) = (10, Anchor.TopRight, false);
        Cards = [.. _keys.Select((key, slot) => new PowerUpCardButton(slot, key) { Active = false })];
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
        if (!_controller.Exists() || _controller.UserProfile?.BattleDeck?.Exists(card => card != null) != true)
            yield break;
        Show();
        if (!Device.IsPhone)
            yield break;
        yield return Wait.Seconds(seconds);
        if (Opened)
            Close();
    }
}
