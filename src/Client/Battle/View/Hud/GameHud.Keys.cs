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

    /// <summary>Seconds. The scores that a key opened may be gone so soon. Who holds it longer wants them as long as he does.</summary>
    private const float GlanceTime = 0.3f;

    /// <summary>The unscaled time at which the scores key opened the board; null once it was released.</summary>
    private double? _scoresHeldSince;

    private static bool IsPointerWished(Devices devices) => devices.IsHeld(PointerKey) || devices.IsHeld(Key.RightAlt);

    private void ReadKeys()
    {
        if (Device.IsPhone)
            return;
        var devices = Host.Get<Devices>();
        var isFree = IsFree();
        devices.CatchesMouse = isFree && _turning.Enabled && _input.Controllable != null && !_chat.Phrases.IsOpen && !_spectator.Active
            && !IsPointerWished(devices);
        ReadScoresKey(devices, isFree);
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

    /// <summary>Held, the board closes with the key, and when the window loses it. Pressed briefly, it stays until the next press. The way
    /// back into the battle closes with neither.</summary>
    private void ReadScoresKey(Devices devices, bool isFree)
    {
        if (_scoresHeldSince is { } since && (!devices.IsHeld(ScoresKey) || !Host.Focused))
        {
            _scoresHeldSince = null;
            if (!_scoresWindow.IsBetweenLives && (!Host.Focused || Clock.UnscaledTime - since > GlanceTime))
                HideBattleStatus();
        }
        if (!devices.IsPressed(ScoresKey) || _gameTimeScoreButton is not { ActiveInScene: true, Interactable: true }
            || (!isFree && !_scoresWindow.IsOpen))
            return;
        ToggleBattleStatus();
        _scoresWindow.MinimumOpenTime = GlanceTime;
        if (!_scoresWindow.IsClosing)
            _scoresHeldSince = Clock.UnscaledTime;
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
