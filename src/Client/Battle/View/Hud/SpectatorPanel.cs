/*
 * Shows the nickname and tank title of whichever tank a SpectatorController selects, and passes
 * clicks on the two buttons to that controller. The controller is the state that the methods
 * share: Prepare or Begin stores it, and End lets go of it. Selections arrive through its event in
 * ShowTank, but only after Begin, which subscribes and makes the panel visible.
 */
using Duskroll.Battle.Sim;
using Duskroll.Battle.View.Cameras;
using Duskroll.Data;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;

namespace Duskroll.Battle.View.Hud;

/// <summary>Name of the player who is watched, with buttons to switch to others.</summary>
public sealed class SpectatorPanel() : Panel(Look.BattlePlate with { Cut = 14 })
{
    /// <summary>Keys for the next and previous player.</summary>
    public const Key NextKey = Key.D;
    public const Key PreviousKey = Key.A;

    private Label _spectatingNickname = null!;
    private Label _spectatingTank = null!;
    private SpectatorController? _spectatorController;
    private GameTeam _ownTeam;

    /// <summary>Starts spectating after a delay, while the scoreboard is still open.</summary>
    public void Prepare(SpectatorController spectator)
    {
        // Lets go of an earlier controller first; once the field is overwritten, End could no
        // longer unsubscribe from it or stop it.
        End();
        _spectatorController = spectator;
        spectator.InitSpectatorSoon();
    }

    /// <summary>Starts spectating now. Names have the colours of their teams.</summary>
    public void Begin(SpectatorController spectator, GameTeam ownTeam)
    {
        // Removing a handler that was never added does nothing, so this is harmless after Prepare
        // and prevents a double subscription when Begin runs twice.
        _spectatorController?.EventSpectatorSelected -= ShowTank;
        (_spectatorController, _ownTeam) = (spectator, ownTeam);
        spectator.EventSpectatorSelected += ShowTank;
        // Resets the labels before InitSpectator, so that a selection raised during that call
        // isn't overwritten by the waiting text.
        ShowTank(null);
        spectator.InitSpectator();
        Active = true;
    }

    public void End()
    {
        Active = false;
        // The field is null after the first End, so a repeated call, such as the one from
        // OnDestroyed, stops here.
        if (_spectatorController == null)
            return;
        _spectatorController.EventSpectatorSelected -= ShowTank;
        _spectatorController.StopSpectating();
        _spectatorController = null;
    }

    public void MoveToNext() => _spectatorController?.MoveToNext();

    public void MoveToPrev() => _spectatorController?.MoveToPrev();

    protected override void Build()
    {
        (Size, StopsPointer, Active) = (new(640, 108), false, false);
        Children =
        [
            new HudButton("back", PreviousKey, margin: 8)
            {
                Anchor = Anchor.Left, Position = new(20, 4), Size = new(72), Clicked = MoveToPrev,
            },
            new HudButton("next", NextKey, margin: 8)
            {
                Anchor = Anchor.Right, Position = new(-20, 4), Size = new(72), Clicked = MoveToNext,
            },
            new Label(Texts.Watching, Look.Caption) { Anchor = Anchor.Top, Position = new(0, -10), Wraps = false },
            _spectatingNickname = new Label(Look.Heading) { Position = new(0, -2), HasMarkup = false, Wraps = false },
            _spectatingTank = new Label(Look.Small with { Color = Look.Ink })
            {
                Anchor = Anchor.Bottom, Position = new(0, 9), Wraps = false,
            },
        ];
    }

    protected override void OnDestroyed() => End();

    private void ShowTank(TankController? tank)
    {
        _spectatingNickname.Text = tank?.UserProfile?.Nickname ?? "";
        // Without a tank the ally colour is used. The comparison relies on Begin having stored the
        // own team before it calls this.
        _spectatingNickname.Color = tank == null || tank.Team == _ownTeam ? Look.Ally : Look.Enemy;
        _spectatingTank.Text = tank?.Tank?.Title ?? Texts.Waiting;
    }
}
