/*
 * Passes the state of the local player's tank on to the sight, the trigger, the scope widgets and
 * the battle sounds. Setup binds these to a tank, and the update methods then bring new values for
 * reload, charge and scope. Little is stored here, for a widget's Active flag often is the state:
 * UpdateReload reads that of _charge, and the scope tutorial that of _scopeMask. Two routines wait
 * for their moment and then open the loadout or show the scope tip.
 */
using System.Collections;
using Duskroll.Battle.Sim;
using Duskroll.Data;
using Duskroll.Engine.Physics;
using Duskroll.Players;

namespace Duskroll.Battle.View.Hud;

// The local player's sight, gun and scope.
public sealed partial class GameHud
{
    /// Seconds after which a newcomer is told of the scope.
    private const float TimeToScopeTutorial = 20;
    private const float TimeToRead = 6;
    private const float AutoOpenTime = 3;

    /// Half see-through, as what cannot be used now.
    private static readonly Color _transparentColor = Color.White.Fade(0.5f);

    private bool _shouldShowReloadWarning;

    public void Setup(SceneObject aim, TankController localPlayer)
    {
        _sightAim.SetTarget(aim, false);
        _sightAim.SetUp(localPlayer);
        _sightAimFixed.Active = true;
        // Taking the handler off first keeps a second Setup with the same tank from subscribing
        // twice.
        localPlayer.EventSelectedAmmo -= UpdateSelectedAmmo;
        localPlayer.EventSelectedAmmo += UpdateSelectedAmmo;
        // The event tells of later choices; the ammo that is already selected has to be shown by
        // hand.
        UpdateSelectedAmmo(localPlayer.SelectedAmmo);
        _ammoSelector.Setup(localPlayer);
        _battleDeck.Setup(localPlayer);
        SetupBattleDeck(localPlayer.UserProfile?.BattleDeck);
        _scoresWindow.Setup(localPlayer);
        _battleAudio.Player = localPlayer;
    }

    /// The trigger shows what it fires.
    public void UpdateSelectedAmmo(AmmoData ammo)
    {
        // The flat thumbnail stands in for a lacking 3D one. With neither, the picture is hidden,
        // but the glow still takes the ammo's colour.
        _ammo.Picture = ammo.Thumbnail3D ?? ammo.Thumbnail;
        _ammo.Active = _ammo.Picture != null;
        _ammoGlow.Color = ammo.IngameColor.Fade(0.25f);
        // The picture of the standard shell lies on its side.
        _ammo.Angle = _ammoGlow.Angle = ammo.Standard ? 90 : 0;
    }

    public void HideAmmoSelector() => _ammoSelector.CloseSelector();

    public void ShowSightAim()
    {
        _sightAim.Show();
        _sightAimFixed.Active = true;
    }

    public void HideSightAim()
    {
        _sightAim.Hide();
        // The scope's cross is a child of this widget, so it vanishes too, whatever UpdateScope
        // has set.
        _sightAimFixed.Active = false;
    }

    /// What the gun points at.
    public SceneObject? AimingAt() => _sightAim.Hit.Collider is { Destroyed: false } collider ? collider.Object : null;

    /// <summary>
    /// The hit is kept until the next one comes, and its collider may be destroyed in between; that
    /// is why AimingAt checks for it.
    /// </summary>
    public void UpdateRaycastHit(in RayHit hit) => _sightAim.Hit = hit;

    public void ResetAim() => _sightAim.SetAimToTarget();

    public void HitMe(float angle)
    {
        _hitEffect.Hit();
        // The arrow sits 250 above this widget's middle, so turning the widget swings the arrow
        // around that middle.
        _hitDirection.Angle = angle;
        _hitDirEffect.Play(_hitDirAnimation);
    }

    public void TellHit(short userId, int damage)
    {
        _sightAim.MarkHit(damage > 0 ? HitMark.Kind.Hit : HitMark.Kind.Blocked);
        Find(userId)?.TellOwnHit();
    }

    public void UpdateReload(float reload, int oldShells, int shells, int maxShells, bool canFire)
    {
        _shells.Active = maxShells > 1;
        _shellsCount.Number = shells;
        _shotButton.Color = canFire ? _bulletEnabled : _bulletDisabled;
        // 182 / 255 is about 0.71: the left button's picture darkens, while its alpha stays at
        // about 0.47.
        var grey = canFire ? 1 : 182 / 255f;
        _shotButtonLeftImage.Color = new(grey, grey, grey, 120 / 255f);
        // Once UpdateCharge has turned on the charge rings, the glow gives way to them.
        _canFireEffect.Active = canFire && !_charge.Active && App.UserProfile is { TutorialDone: true };
        _ammo.Color = canFire ? Color.White : _transparentColor;
        var color = canFire ? _loadedColor : _reloadingColor;
        // The main rings tell whether a shell is ready, the secondary ones how far the next is.
        // With room for three, one shell loaded and reload at 0.4, they show 1 and 0.4; with no
        // shell, 0.4 and 0.
        foreach (var ring in _reloadImage)
            (ring.Color, ring.Value) = (color, shells < 1 ? reload : 1);
        for (var i = 0; i < _secondaryReloadImage.Length; i++)
        {
            _secondaryReloadBackground[i].Active = _secondaryReloadImage[i].Active = maxShells > 1;
            (_secondaryReloadImage[i].Color, _secondaryReloadImage[i].Value) = (color.Fade(0.8f), shells == 0 ? 0 : reload);
        }
        _reloadWarning.Active = shells < maxShells && _shouldShowReloadWarning;
        // A higher count means that a shell was loaded; a shot lowers it and makes no sound here.
        if (oldShells < shells)
            _battleAudio.PlayReloadSound();
    }

    public void UpdateCharge(float charge, bool canFire)
    {
        _charge.Active = true;
        _charged.Active = canFire && charge >= 1;
        _charging.Value = charge;
        _charging.Color = _charging.Color.Fade(canFire ? 1 : 0.4f);
    }

    public void ShowShotButton() => _fireButton.Active = true;

    public void HideShotButton() => _fireButton.Active = _shotButtonLeft.Active = false;

    public void SetHoldActive(bool holdFire) => _holdFire.Active = _holdFireLeft.Active = holdFire;

    public void ShowScopeButton() => _scopeButton.Active = true;

    public void HideScopeButton() => _scopeButton.Active = false;

    public void UpdateScope(bool active, int level, int maxLevel)
    {
        _scopeText.Active = active && maxLevel > 1;
        _scopeText.Number = level;
        _scopeMask.Active = _scopeCross.Active = active;
        if (active)
            _scopeHintPlayer.Play(_scopeHint);
        else
            _scopeHintPlayer.Stop();
        _scopeOutHint.Active = active;
        // Opening the scope ends the tip, and closing it does not bring the tip back.
        _scopeTutorial.Active &= !active;
        _battleAudio.ToggleScope(active);
    }

    public void FireSoundEffect() => _battleAudio.TankFiredEffect();

    public void RefuseShot() => _battleAudio.PlayRefused();

    public void PlayPickUpItemSound() => _battleAudio.PlayPickUpItem();

    public void SetBlind(AmmoData ammo, float time)
    {
        // Hides the parent and not the single bars, so what was set on them one by one is still
        // there after UnSetBlind.
        _energyBarCanvas.Active = false;
        _powerUpPanel.AmmoSkillStarted(ammo, time);
    }

    public void UnSetBlind() => _energyBarCanvas.Active = true;

    public void StartPowerUpPanel(PowerUpData data, float time) => _powerUpPanel.PowerUpStarted(data, time);

    public void FinishPowerUpPanel(PowerUpData data) => _powerUpPanel.PowerUpEnded(data);

    public void ShowSkill(SkillData skill, int times) => _powerUpPanel.ShowSkill(skill, times);

    public void CreatePowerUpIcon(SceneObject target, Picture? icon, bool friendly) => _minimapIcons.Add(new(target, icon, friendly));

    /// Once the loading screen is gone, the loadout shows itself.
    private IEnumerator CheckLoadingCompleted()
    {
        yield return null;
        yield return Wait.While(() => App.Instance.ShowLoadingIndicator);
        // The profile is read after the wait. Without one, or with the tutorial still to do, the
        // deck does not open by itself.
        if (App.UserProfile is { ChestsTutorialDone: true })
            _battleDeck.AutoOpen(AutoOpenTime);
        if (_ammoSelector.ActiveInScene && _ammoSelector.Enabled && App.UserProfile is { AmmoTutorialDone: true })
            _ammoSelector.AutoOpen(AutoOpenTime);
    }

    private IEnumerator StartScopeTutorial()
    {
        yield return Wait.Seconds(TimeToScopeTutorial);
        // Whoever looks through the scope at this moment needs no tip. Otherwise it stays for
        // TimeToRead, unless UpdateScope takes it away sooner.
        _scopeTutorial.Active = !_scopeMask.Active;
        yield return Wait.Seconds(TimeToRead);
        _scopeTutorial.Active = false;
    }
}
