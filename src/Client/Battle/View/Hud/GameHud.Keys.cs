using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Platform;

namespace Duskroll.Battle.View.Hud;

// The mouse turns the turret as long as there is nothing to click at. So every button of the overlay has a key.
public sealed partial class GameHud
{
    public const Key ScoresKey = Key.Tab;

    /// <summary>Brings the pointer back, as the right one does.</summary>
    public const Key PointerKey = Key.LeftAlt;

    private const Key LeaveKey = Key.Escape;

    /// <summary>Who asks for the scores by key wants only a glance at them.</summary>
    private const float GlanceTime = 0.3f;

    private static bool IsPointerWished(Devices devices) => devices.IsHeld(PointerKey) || devices.IsHeld(Key.RightAlt);

    private void ReadKeys()
    {
        if (Device.IsPhone)
            return;
        var devices = Host.Get<Devices>();
        var isFree = IsFree();
        devices.CatchesMouse = isFree && _turning.Enabled && _input.Controllable != null && !_chat.Phrases.IsOpen && !_spectator.Active
            && !IsPointerWished(devices);
        if (devices.IsPressed(ScoresKey) && _gameTimeScoreButton is { ActiveInScene: true, Interactable: true }
            && (isFree || _scoresWindow.IsOpen))
        {
            ToggleBattleStatus();
            _scoresWindow.MinimumOpenTime = GlanceTime;
        }
        // The card's own key, pressed twice, plays it straight ahead.
        if (_powerUpPlacement.Active && (devices.IsPressed(_battleDeck.Cards[_powerUpPlacement.Card].Key) || devices.IsPressed(Key.Enter)))
            _powerUpPlacement.ActivatePowerUp();
        if (isFree || (_playing && _scoresWindow is { IsOpen: true, IsBetweenLives: true } && !_giveUp.IsOpen))
            ReadPhrases(devices);
        if (!isFree)
            return;
        if (_spectator.Active && (devices.IsPressed(SpectatorPanel.NextKey) || devices.IsPressed(Key.Right)))
            MoveToNextSpectator();
        if (_spectator.Active && (devices.IsPressed(SpectatorPanel.PreviousKey) || devices.IsPressed(Key.Left)))
            MoveToPrevSpectator();
        foreach (var card in _battleDeck.Cards)
        {
            if (devices.IsPressed(card.Key))
                _battleDeck.Choose(card.Slot);
        }
        for (var number = 0; number < 9 && !_chat.Phrases.IsOpen && _ammoSelector.ActiveInScene; number++)
        {
            if (devices.IsPressed(Key.Digit1 + number))
                _ammoSelector.Choose(number);
        }
    }

    /// <summary>Who waits for his next life can talk, too.</summary>
    private void ReadPhrases(Devices devices)
    {
        if (devices.IsPressed(QuickChat.OpenKey) && _chat.Button is { ActiveInScene: true, Interactable: true })
            ChatButtonPressed();
        for (var number = 0; number < 9 && _chat.Phrases.IsOpen; number++)
        {
            if (devices.IsPressed(Key.Digit1 + number))
                _chat.Phrases.Choose(number);
        }
    }

    /// <summary>Nothing lies over the battle: what does covers the middle of the screen.</summary>
    private bool IsFree()
    {
        var display = Host.Get<Display>();
        return _playing && ActiveInScene && !_waitingOnPlayersPanel.Active && (!_scoresWindow.IsOpen || _scoresWindow.IsClosing)
            && display.GetTop(new Vector2(display.Width, display.Height) / 2) == null;
    }

    private void LetGoOfMouse() => Host.Get<Devices>().CatchesMouse = false;
}
