using Duskroll.Battle.View;
using Duskroll.Battle.View.Hud;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Models;
using Duskroll.Players;
using Duskroll.Ui;

namespace Duskroll.Garage.Windows;

/// <summary>Decides what stands in the hangar: the player's own tank as he drives it, or for as long as a window of the garage is open
/// the tank, the paint and the part that he looks at there.</summary>
public sealed partial class GarageTankSelectController : Component
{
    /// <summary>With the panels at the right the tank moves to the left; without them it leaves the left to the player's name.</summary>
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

    /// <summary>What stands there, the player's own tank without a choice.</summary>
    private TankData? _shown;
    private TankData? _chosen;

    /// <summary>Its model didn't come. It is asked for again only when the player chooses it again.</summary>
    private TankData? _missing;
    private (TankCustomsData.Item? Custom, bool IsDecal)? _triedOn;

    /// <summary>What can be seen on the tank.</summary>
    private TankCustomsData? _painted;

    /// <summary>The garage's one, made for the hangar of the scene when somebody first asks; none where there is no hangar.</summary>
    public static GarageTankSelectController? Current =>
        Host.Current.Scenes.Find<GarageTankSelectController>()
            ?? Host.Current.Scenes.Find<Hangar>()?.Object.Add(new GarageTankSelectController());

    public TankModel? TankInstance => _hangar.Tank;

    /// <summary>The tank in use, while another one stands in front of it.</summary>
    public TankModel? Companion => _hangar.Companion;

    /// <summary>The middle of the part that is lit, in the world.</summary>
    public Vector3? LitPlace => _partHighlight?.Place;

    /// <summary>Makes room for the panels of the garage's windows.</summary>
    public bool HasPanels
    {
        set => Framed = value ? _besidePanels : _atHome;
    }

    /// <summary>Where in the picture the tank stands.</summary>
    public GarageCamera.Framing Framed
    {
        set => _focus.ChangeFocusTo(value);
    }

    /// <summary>Shows a tank, whether it is the player's or not.</summary>
    public void SelectTank(TankData.Item tank)
    {
        _chosen = tank.Data;
        Refresh();
    }

    /// <summary>For who chooses a tank whose model didn't come.</summary>
    public void TryAgain()
    {
        if (_missing == null)
            return;
        _missing = null;
        Refresh();
    }

    /// <summary>Back to the player's own tank, as he drives it.</summary>
    public void SpawnCurrent()
    {
        (_chosen, _triedOn, _missing) = (null, null, null);
        HideAllHighlight();
        _upgradeCamera.ReturnFocusToGarage();
        Refresh();
    }

    /// <summary>Makes the tank again, as the quality of now wants it.</summary>
    public void BringAnew()
    {
        (_hangar.Tank, _shown) = (null, null);
        Refresh();
    }

    /// <summary>Tries a decal on; none takes it off.</summary>
    public void SelectDecal(TankDecalData.Item? decal)
    {
        _triedOn = (decal, true);
        WearCustoms();
    }

    /// <summary>Sprays a pattern on; none takes it off.</summary>
    public void SelectPattern(TankPatternData.Item? pattern)
    {
        _triedOn = (pattern, false);
        WearCustoms(isSprayed: true);
    }

    /// <summary>Looks at a part of the tank.</summary>
    public void SelectUpgrade(TankData.PartName partName)
    {
        _upgradeCamera.SetPartView(partName);
        _partHighlight?.HightlightPart(partName);
    }

    /// <summary>For the tech tree, which grows out of the gun.</summary>
    public void LookFromAbove()
    {
        var muzzle = _hangar.Tank is { } tank ? tank.Design.TurretPlace.Z + tank.Muzzle.LocalPosition.Z : 0;
        var distance = MathF.Max(1, _shown?.GarageCamera.MaxDistance ?? 0);
        Framed = new(new(-0.398f - (muzzle / distance), -0.04f, 0), 0, Yaw: Display.Current.FromRight ? 90 : 270);
        _garageCamera.LookFromAbove();
    }

    /// <summary>Celebrates the part that was made better.</summary>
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
            Bring(tank);
        else
            WearCustoms();
        ShowUpgrades();
        ShowCompanion(_chosen == null ? null : App.UserProfile?.EquippedTank);
    }

    /// <summary>What was built stands on the model.</summary>
    private void ShowUpgrades()
    {
        if (_hangar.Tank is { } model && _shown != null && App.UserProfile is { } profile)
            model.ShowUpgrades(profile.Inventory.FirstOrCreate(_shown));
    }

    /// <summary>The tank in the player's paint, or in the one that is tried on. What isn't his wears none.</summary>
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
