/*
 * Lets a player without a tank watch the others. ShowSpectateWindow offers it in the scores
 * window, whose spectate button calls SpectateGame; that subscribes to the scene's
 * SpectatorController and swaps the player's own controls for the spectator panel. From then on
 * each selection event fills the panel through SpectatorUpdated. StopSpectating undoes the
 * subscription and is also called when the battle ends or the HUD is destroyed.
 */
using Duskroll.Battle.Sim;
using Duskroll.Battle.View.Cameras;
using Duskroll.Engine.Interface;
using Duskroll.Ui;

namespace Duskroll.Battle.View.Hud;

// After the last life, or without a tank from the beginning: the player watches the others.
public sealed partial class GameHud
{
    private const string NextKey = "D";
    private const string PreviousKey = "A";

    /// <summary>
    /// Set only while subscribed to its event, so null means that nobody is being watched.
    /// </summary>
    private SpectatorController? _spectatorController;
    private Widget _spectatorUI = null!;
    private Label _spectatingNickname = null!;
    private Label _spectatingTank = null!;

    /// The last shot is shown once more: what comes after it is the result.
    private bool _isDecided;

    public void ShowSpectateWindow()
    {
        if (_isDecided)
            return;
        // Keeps the button from closing the window before a choice is made; SpectateGame enables
        // it again.
        _gameTimeScoreButton.Interactable = false;
        _scoresWindow.Refresh();
        _scoresWindow.SetSpectateWindowConfig();
        DeactivatePowerUpButton();
        ShowBattleStatus(ExplosionTime);
    }

    public void SpectateGame()
    {
        // Ends an earlier round first, otherwise a second call would subscribe twice.
        StopSpectating();
        if (Host.Scenes.Find<SpectatorController>() is not { } spectator)
            return;
        _spectatorController = spectator;
        spectator.EventSpectatorSelected += SpectatorUpdated;
        // Clears the panel before the controller starts. Done afterwards, it would overwrite a
        // tank chosen during InitSpectator.
        SpectatorUpdated(null);
        spectator.InitSpectator();
        _spectatorUI.Active = true;
        (_joystick.Active, _lifeBar.Active, _ammoSelector.Active, _battleDeck.Active) = (false, false, false, false);
        HideShotButton();
        HideScopeButton();
        HideSightAim();
        HideBattleStatus();
        _gameTimeScoreButton.Interactable = true;
    }

    public void MoveToNextSpectator() => _spectatorController?.MoveToNext();

    public void MoveToPrevSpectator() => _spectatorController?.MoveToPrev();

    /// <summary>
    /// Without a tank the name is empty, the colour is that of an ally and the second line says
    /// that the player is waiting.
    /// </summary>
    private void SpectatorUpdated(TankController? tank)
    {
        _spectatingNickname.Text = tank?.UserProfile?.Nickname ?? "";
        _spectatingNickname.Color = tank == null || tank.Team == _localPlayerTeam ? Look.Ally : Look.Enemy;
        _spectatingTank.Text = tank?.Tank?.Title ?? Texts.Waiting;
    }

    private void StopSpectating()
    {
        _spectatorUI.Active = false;
        if (_spectatorController == null)
            return;
        // Unsubscribed before the controller stops, so that a last selection event can't reach the
        // panel.
        _spectatorController.EventSpectatorSelected -= SpectatorUpdated;
        _spectatorController.StopSpectating();
        _spectatorController = null;
    }

    /// <summary>
    /// Takes the same place as the life bar, 40 above the bottom edge, which is why SpectateGame
    /// hides that bar.
    /// </summary>
    private Panel MakeSpectatorPanel()
    {
        var panel = new Panel(Look.BattlePlate with { Cut = 14 })
        {
            Anchor = Anchor.Bottom, Position = new(0, 40), Size = new(640, 108), StopsPointer = false, Active = false,
            Children =
            [
                Arrow("back", Anchor.Left, 20, PreviousKey, MoveToPrevSpectator),
                Arrow("next", Anchor.Right, -20, NextKey, MoveToNextSpectator),
                new Label(Texts.Watching, Look.Caption) { Anchor = Anchor.Top, Position = new(0, -10), Wraps = false },
                _spectatingNickname = new Label(Look.Heading) { Position = new(0, -2), HasMarkup = false, Wraps = false },
                _spectatingTank = new Label(Look.Small with { Color = Look.Ink }) { Anchor = Anchor.Bottom, Position = new(0, 9), Wraps = false },
            ],
        };
        _spectatorUI = panel;
        return panel;

        static Button Arrow(string icon, Anchor anchor, float x, string key, Action clicked) => new(_battleIcon)
        {
            Anchor = anchor, Position = new(x, 4), Size = new(72), CanFocus = false, Clicked = clicked,
            Children = [new Image(Icons.Get(icon)) { Anchor = Anchor.Fill, Margins = new(8), StopsPointer = false }, new KeyCap(key)],
        };
    }
}
