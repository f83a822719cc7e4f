/*
 * Brings tank models into the hangar and animates their arrival and new paint. Refresh calls
 * LoadTank when the wanted tank is neither _shown nor _missing; LoadTank calls Spawn directly, or
 * through Download once the bundles are there. Spawn replaces the model and everything bound to
 * it, then starts RollIn. Spray is reached from WearCustoms and runs beside these.
 */
using System.Collections;
using Duskroll.Battle.View;
using Duskroll.Core.Assets;
using Duskroll.Data;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Models;
using Duskroll.Players;
using Duskroll.Ui;

namespace Duskroll.Garage.Windows;

// Loading of tank models, and the animations of new tanks and paint.
public sealed partial class GarageTankSelectController
{
    /// <summary>
    /// Shared by the pattern's transition, the particles and their sweep, so that they end
    /// together.
    /// </summary>
    private const float SprayTime = 0.5f;

    /// <summary>
    /// Either the running download or the roll-in, so that LoadTank can stop whichever is active.
    /// </summary>
    private Routine? _arrival;
    private TankData? _companion;

    /// <summary>True while the tank's model is being downloaded; its buttons are hidden then.</summary>
    public bool IsDownloading { get; private set; }

    /// <summary>Shows a tank in the same frame if its model is installed, otherwise downloads it.</summary>
    private void LoadTank(TankData tank)
    {
        // A download still running would otherwise put its tank over the new one. _shown is set
        // before Spawn, since WearCustoms and ShowUpgrades read it there.
        _arrival?.Stop();
        (_shown, _missing, IsDownloading) = (tank, null, false);
        if (tank.GaragePrefab is { Guid: { } name } && Host.Get<Templates>().Find(name) is { } template)
            Spawn(tank, template);
        else
            _arrival = StartRoutine(Download(tank));
    }

    private IEnumerator Download(TankData tank)
    {
        // Stays open until the iterator ends, and so while Spawn makes the model from the
        // template.
        using var bundles = AssetManager.LoadBundlesTask(tank.GaragePrefab, tank.PrefabVisual);
        var progress = App.ScreenManager?.DownloadBar;
        IsDownloading = true;
        progress?.Show();
        progress?.DownloadRequired(tank == App.UserProfile?.EquippedTank?.Data);
        try
        {
            while (!bundles.IsFinished)
            {
                progress?.UpdateProgress(bundles.DownloadedBytes, bundles.DownloadSize);
                yield return null;
            }
            if (bundles.Exception == null && tank.GaragePrefab is { } id && bundles.LoadAsset<Template>(id) is { } template)
            {
                Spawn(tank, template);
                yield break;
            }
            // Also reached without an exception, if the tank has no prefab or the bundle lacks the
            // template. With _shown null, WearCustoms and ShowUpgrades leave the old model alone,
            // and _missing keeps Refresh from starting the download again at once.
            Log.Warning($"Downloading the model of {tank.Name} failed: {bundles.Exception?.Message}");
            // The previous tank stays, and the player can select this one again to retry.
            (_shown, _missing) = (null, tank);
        }
        finally
        {
            progress?.Dismiss();
            IsDownloading = false;
        }
    }

    private void Spawn(TankData tank, Template template)
    {
        // Has to be read before the new model is assigned. It is also true after ReloadTank, which
        // clears the tank, so a reloaded one appears without rolling in.
        var isFirst = _hangar.Tank == null;
        var model = template.Make().Get<TankModel>()!;
        _hangar.Tank = model;
        _partHighlight = model.Object.Add(new PartHightlightController(model));
        _visualCustoms = model.Get<TankVisualCustoms>();
        if (tank.GarageCamera is { MaxDistance: > 0 } distance)
            _garageCamera.StandBefore(distance, model, isFirst);
        // Belongs to the previous model. If it stayed, WearCustoms would take the same pattern for
        // already applied and leave the new model without it.
        _painted = null;
        WearCustoms();
        ShowUpgrades();
        if (!isFirst)
            _arrival = StartRoutine(RollIn(model));
    }

    /// <summary>Shows the equipped tank behind the selected one, for comparison of their size.</summary>
    private void ShowCompanion(TankData.Item? own)
    {
        var wanted = own?.Data == _chosen ? null : own?.Data;
        if (wanted == _companion)
            return;
        _companion = wanted;
        // Uses installed models only: if the template isn't found, there is no companion and
        // nothing is downloaded.
        _hangar.Companion = wanted?.GaragePrefab is { Guid: { } name } ? Host.Get<Templates>().Find(name)?.Make().Get<TankModel>() : null;
        if (_hangar.Companion?.Get<TankVisualCustoms>() is not { } customs)
            return;
        _hangar.Companion.ShowUpgrades(own!);
        customs.ApplyPattern(own!.EquippedPattern);
        customs.ApplyDecal(own.EquippedDecal);
    }

    private IEnumerator RollIn(TankModel model)
    {
        for (var time = 0f; time < Arrival.Time && model.Exists(); time += Clock.Delta)
        {
            Arrival.Place(model, default, Vector3.UnitZ, time);
            yield return null;
        }
        // The loop ends before it places the tank at the full time, so this sets the exact final
        // position, unless the model is gone by then.
        if (model.Exists())
            Arrival.Place(model, default, Vector3.UnitZ, Arrival.Time);
    }

    /// <summary>Applies paint with a spray effect that moves from the front to the rear.</summary>
    private void Spray(TankPatternData.Item? pattern)
    {
        // Removing a pattern runs the transition too, but without mist.
        _visualCustoms!.ApplyPatternTransition(pattern, SprayTime);
        if (pattern == null || _hangar.Tank is not { } tank)
            return;
        var mist = new ParticleEffect
        {
            Duration = SprayTime,
            Rate = 90,
            Shape = ParticleShape.Cone(70, 0.8f),
            Lifetime = new(0.25f, 0.5f),
            Speed = new(0.3f, 1),
            Size = new(0.5f, 1.1f),
            Growth = [0.6f, 1.4f, 2],
            Colors = [new(0xE8EEF0, 0), new(0xE8EEF0, 0.22f), new(0xE8EEF0, 0)],
            Material = MakeMist(),
        };
        tank.Object.AddChild(mist.Object);
        StartRoutine(Sweep(mist, tank.Design.Hull));
    }

    private IEnumerator Sweep(ParticleEffect mist, TankDesign.HullDesign hull)
    {
        mist.Play();
        for (var time = 0f; time < SprayTime && mist.Exists(); time += Clock.Delta)
        {
            // Moves from the front edge to the rear: on a hull of length 6, z is 3 at the start,
            // 1.5 after 0.125 seconds and 0 after 0.25.
            mist.Object.LocalPosition = new(0, hull.Height, Maths.Lerp(hull.Length / 2, -hull.Length / 2, time / SprayTime));
            yield return null;
        }
        // Leaves the last particles, which live for up to half a second, time to fade before the
        // effect is destroyed.
        yield return Wait.Seconds(1);
        if (mist.Exists())
            mist.Object.Destroy();
    }

    private static Material MakeMist()
    {
        var material = new Material(Shader.Clear, "Spray");
        material.SetTexture("_MainTex", Textures.Smoke);
        return material;
    }
}
