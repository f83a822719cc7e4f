using Duskroll.Battle.View;
using Duskroll.Battle.View.Hud;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Models;
using Duskroll.Players;
using Duskroll.Ui;

namespace Duskroll.Garage.Windows;

/// <summary>Controls the tank in the hangar: the player's own one, or while a window of the garage is open, the tank, paint or part
/// selected there.</summary>
public sealed partial class GarageTankSelectController : Component
{
    /// <summary>Compositions with the tank on the left beside the panels, and at home with space for the player's name on the
    /// left.</summary>
    private static readonly GarageCamera.Framing _besidePanels = new(
        new(-0.19f, 0.022f, 0), 0, Step: new(0.06f, 0.02f), Width: 38, Margins: (0.03f, 0.55f));
    private static readonly GarageCamera.Framing _atHome = new(
        new(0.045f, 0, 0), -9.4f, Step: new(0.55f, -0.085f), Yaw: 212, Width: 30, Margins: (0.39f, 0.4f));

    private Hangar _hangar = null!;
    private GarageCamera _garageCamera = null!;
    private UpgradeCamera _upgradeCamera = null!;
    private GarageFocusManager _focus = null!;
    private PartHightlightController? _partHighlight;
    private TankVisualCustoms? _visualCustoms;

    /// <summary>The displayed tank, and below it the selected one; null for the player's own.</summary>
    private TankData? _shown;
    private TankData? _chosen;

    /// <summary>The tank whose download failed. It is only retried when the player selects it again.</summary>
    private TankData? _missing;
    private (TankCustomsData.Item? Custom, bool IsDecal)? _triedOn;

    /// <summary>The paint that is currently visible on the tank.</summary>
    private TankCustomsData? _painted;

    /// <summary>The controller of the current scene, created on first use; null without a hangar.</summary>
    public static GarageTankSelectController? Current =>
        Host.Current.Scenes.Find<GarageTankSelectController>()
            ?? Host.Current.Scenes.Find<Hangar>()?.Object.Add(new GarageTankSelectController());

    public TankModel? TankInstance => _hangar.Tank;

    /// <summary>The equipped tank behind the selected one, or null.</summary>
    public TankModel? Companion => _hangar.Companion;

    /// <summary>World position of the highlighted part.</summary>
    public Vector3? LitPlace => _partHighlight?.Place;

    /// <summary>Whether the picture leaves space for the panels of the garage's windows.</summary>
    public bool HasPanels
    {
        set => Framed = value ? _besidePanels : _atHome;
    }

    /// <summary>Position of the tank in the picture.</summary>
    public GarageCamera.Framing Framed
    {
        set => _focus.ChangeFocusTo(value);
    }

    /// <summary>Shows any tank, owned or not.</summary>
    public void SelectTank(TankData.Item tank)
    {
        _chosen = tank.Data;
        Refresh();
    }

    /// <summary>Retries a failed download.</summary>
    public void TryAgain()
    {
        if (_missing == null)
            return;
        _missing = null;
        Refresh();
    }

    /// <summary>Returns to the player's own tank.</summary>
    public void SpawnCurrent()
    {
        (_chosen, _triedOn, _missing) = (null, null, null);
        HideAllHighlight();
        _upgradeCamera.ReturnFocusToGarage();
        Refresh();
    }

    /// <summary>Recreates the tank after a change of the graphics quality.</summary>
    public void ReloadTank()
    {
        (_hangar.Tank, _shown) = (null, null);
        Refresh();
    }

    /// <summary>Previews a decal; null removes it.</summary>
    public void SelectDecal(TankDecalData.Item? decal)
    {
        _triedOn = (decal, true);
        WearCustoms();
    }

    /// <summary>Previews a pattern with a spray effect; null removes it.</summary>
    public void SelectPattern(TankPatternData.Item? pattern)
    {
        _triedOn = (pattern, false);
        WearCustoms(isSprayed: true);
    }

    /// <summary>Highlights a part of the tank and turns the camera to it.</summary>
    public void SelectUpgrade(TankData.PartName partName)
    {
        _upgradeCamera.SetPartView(partName);
        _partHighlight?.HightlightPart(partName);
    }

    /// <summary>View for the tech tree, which is aligned with the gun.</summary>
    public void LookFromAbove()
    {
        var muzzle = _hangar.Tank is { } tank ? tank.Design.TurretPlace.Z + tank.Muzzle.LocalPosition.Z : 0;
        var distance = MathF.Max(1, _shown?.GarageCamera.MaxDistance ?? 0);
        Framed = new(new(-0.398f - (muzzle / distance), -0.04f, 0), 0, Yaw: Display.Current.FromRight ? 90 : 270);
        _garageCamera.LookFromAbove();
    }

    /// <summary>Flashes the part that was upgraded.</summary>
    public void FlashPart() => _partHighlight?.Flash();

    public void HideAllHighlight() => _partHighlight?.HideAll();

    protected override void OnCreated()
    {
        _hangar = Get<Hangar>()!;
        _hangar.Place.LocalRotation = Quaternion.Identity;
        var (place, fingers) = (_hangar.Camera.Object, new TouchDrag { DragFactor = 14, MultiTouch = true });
        place.Add(fingers);
        _garageCamera = place.Add(new GarageCamera { Surroundings = _hangar.Surroundings, TouchDrag = fingers, Framed = _atHome });
        _focus = new GarageFocusManager(_garageCamera);
        Framed = _atHome;
        _garageCamera.SetTarget(_hangar.Place);
        _upgradeCamera = place.Add(new UpgradeCamera(_garageCamera));
        Object.Add(new ProfileWatch(_ => Refresh()));
    }

    private void Refresh()
    {
        var tank = _chosen ?? App.UserProfile?.EquippedTank?.Data;
        if (tank != null && tank != _shown && tank != _missing)
            LoadTank(tank);
        else
            WearCustoms();
        ShowUpgrades();
        ShowCompanion(_chosen == null ? null : App.UserProfile?.EquippedTank);
    }

    /// <summary>Shows the tank's upgrades on its model.</summary>
    private void ShowUpgrades()
    {
        if (_hangar.Tank is { } model && _shown != null && App.UserProfile is { } profile)
            model.ShowUpgrades(profile.Inventory.FirstOrCreate(_shown));
    }

    /// <summary>Applies the previewed paint, otherwise the player's. Tanks that aren't owned have none.</summary>
    private void WearCustoms(bool isSprayed = false)
    {
        if (!_visualCustoms.Exists() || App.UserProfile is not { } profile || _shown == null)
            return;
        var isOwn = profile.HasTank(_shown);
        var pattern = _triedOn is { IsDecal: false, Custom: var triedPattern } ? (TankPatternData.Item?)triedPattern
            : isOwn ? profile.EquippedPattern
            : null;
        var decal = _triedOn is { IsDecal: true, Custom: var triedDecal } ? (TankDecalData.Item?)triedDecal
            : isOwn ? profile.EquippedDecal
            : null;
        _visualCustoms.ApplyDecal(decal);
        if (pattern?.Data == _painted)
            return;
        _painted = pattern?.Data;
        if (isSprayed)
            Spray(pattern);
        else
            _visualCustoms.ApplyPattern(pattern);
    }
}
