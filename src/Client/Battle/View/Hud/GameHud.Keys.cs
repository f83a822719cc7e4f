using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Platform;

namespace Duskroll.Battle.View.Hud;

// The mouse is captured to turn the turret, so each button of the interface needs a key.
public sealed partial class GameHud
{
    public const Key ScoresKey = Key.Tab;

    /// <summary>Releases the mouse while it is held, like the right Alt key.</summary>
    public const Key PointerKey = Key.LeftAlt;

    private const Key LeaveKey = Key.Escape;

    /// <summary>Maximum duration of a short press in seconds. A short press keeps the scoreboard open, a longer one closes it on
    /// release.</summary>
    private const float GlanceTime = 0.3f;

    /// <summary>Unscaled time at which the scoreboard key was pressed; null when it isn't held.</summary>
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
        // A second press on the card's key plays it straight ahead.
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

    /// <summary>Closes the scoreboard when a held key is released or the window loses focus. After a short press it stays open until the
    /// next one, and the respawn screen ignores the key.</summary>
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

    /// <summary>Keys of the quick chat. They also work while the player waits to respawn.</summary>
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

    /// <summary>True when no panel covers the middle of the screen. The scoreboard doesn't count while it slides away.</summary>
    private bool IsFree()
    {
        var display = Host.Get<Display>();
        return _playing && ActiveInScene && !_waitingOnPlayersPanel.Active
            && (_scoresWindow.IsOpen ? _scoresWindow.IsClosing : display.GetTop(new Vector2(display.Width, display.Height) / 2) == null);
    }

    private void LetGoOfMouse() => Host.Get<Devices>().CatchesMouse = false;
}
