/*
 * Shows the scope's frame, crosshair and zoom level, and two hints in the same place. Show
 * switches everything with the scope and plays the fading hint on how to go on from the current
 * level. ShowHintLater runs on timers and shows a tip only if Show has not activated the scope
 * before, which _wasUsed records.
 */
using Duskroll.Engine.Animation;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Platform;
using Duskroll.Engine.Text;

namespace Duskroll.Battle.View.Hud;

/// <summary>Interface of the scope: frame, crosshair, zoom level, and hints on how to use it.</summary>
public sealed class ScopeView : Widget
{
    /// <summary>Seconds until beginners get a hint about the scope.</summary>
    private const float TimeToScopeTutorial = 20;
    private const float TimeToRead = 6;

    private static readonly TextStyle _zoom = Look.Strong with { Size = 34, Outline = 2, OutlineColor = Look.Night };

    /// <summary>Between the hint about reloading and the own tank's energy.</summary>
    private static readonly Vector2 _hintPlace = new(0, -388);

    private Widget _scopeMask = null!;
    private Widget _scopeCross = null!;
    private NumberLabel _scopeText = null!;
    private Widget _scopeOutHint = null!;
    private Label _scopeOut = null!;
    private AnimationPlayer _scopeHintPlayer = null!;
    private AnimationClip _scopeHint = null!;
    private Widget _scopeTutorial = null!;
    /// <summary>
    /// Set at the first use of the scope and not cleared again.
    /// </summary>
    private bool _wasUsed;

    public void Show(bool active, int level, int maxLevel)
    {
        // The level is only of interest when there is more than one.
        _scopeText.Active = active && maxLevel > 1;
        _scopeText.Number = level;
        _scopeMask.Active = _scopeCross.Active = _scopeOutHint.Active = active;
        // Below the highest level the hint has one text, at the highest another, each with a
        // version for phones.
        _scopeOut.Text = level < maxLevel
            ? Device.IsPhone ? Texts.ScopeOut : Texts.ScopeOutMouse
            : Device.IsPhone ? Texts.ScopeBack : Texts.ScopeBackMouse;
        if (active)
            _scopeHintPlayer.Play(_scopeHint);
        else
            _scopeHintPlayer.Stop();
        _wasUsed |= active;
        // Can only hide the tip, never bring it up.
        _scopeTutorial.Active &= !active;
    }

    /// <summary>Shows the hint later, unless the player has found the scope by then.</summary>
    public void ShowHintLater() => After(TimeToScopeTutorial, () =>
    {
        // Evaluated when the 20 seconds are over, so use in the meantime counts.
        _scopeTutorial.Active = !_wasUsed;
        // Hides the tip 26 seconds after the call to ShowHintLater.
        After(TimeToRead, () => _scopeTutorial.Active = false);
    });

    protected override void Build()
    {
        Anchor = Anchor.Fill;
        Children =
        [
            _scopeMask = new ScopeMask { Active = false },
            _scopeCross = new Reticle(Reticle.Shape.Scope) { Active = false },
            _scopeText = new NumberLabel(_zoom, "{0}x") { Position = new(330, -330), Active = false },
            _scopeOutHint = new HudHint(_scopeOut = new Label(Look.Strong with { Size = 22 }) { Wraps = false })
            {
                Position = _hintPlace, Components = { (_scopeHintPlayer = new AnimationPlayer()) },
            },
            _scopeTutorial = new HudHint(Device.IsPhone ? Texts.ScopeTip : Texts.ScopeTipMouse) { Position = _hintPlace },
        ];
        // The hint stays opaque for 2.5 seconds and fades out by the third.
        _scopeHint = new("Hint") { { Curve.Linear((0, 1), (2.5f, 1), (3, 0)), alpha => _scopeOutHint.Alpha = alpha } };
    }
}
