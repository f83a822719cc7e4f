using Duskroll.Battle.Sim;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Models;

namespace Duskroll.Battle.Net.Modes;

// What players see of a flag.
public sealed partial class FlagController
{
    /// <summary>Nearer than this, who carries it hears what is missing.</summary>
    private const float TipReach = 3;

    private readonly MeshRenderer[] _renderers = [MakeCloth()];
    private readonly SceneObject _model = new("Flag") { Active = false };
    private readonly LightColumn _beacon = new() { Height = 20, Width = 0.9f };
    private TankController? _localPlayer;

    protected override void Build()
    {
        var pole = new MeshBuilder { Bevel = 0.02f };
        pole.At(new(0, 2.4f, 0), new(90, 0, 0)).Paint(new Color(0x4B4744)).Rod(0.07f, 4.8f);
        pole.At(0, 0.1f, 0).Paint(new Color(0x8B8577)).Box(0.9f, 0.2f, 0.9f);
        _model.Add(new MeshRenderer(pole.ToMesh("Pole"), new Material(Shader.Solid, "Pole")));
        foreach (var cloth in _renderers)
            _model.AddChild(cloth.Object);
        _model.AddChild(_beacon.Object);
        Object.AddChild(_model);
    }

    protected override void OnAfterFrame()
    {
        if (_model.Active)
            _renderers[0].Object.LocalRotation = Maths.Euler(0, 9 * MathF.Sin((float)Clock.Time * 2.3f), 0);
        if (Role.Presents && _flagState == FlagState.Stolen && CapturedBy.Exists() && CapturedBy.IsAlive)
            Follow(CapturedBy);
    }

    private static MeshRenderer MakeCloth()
    {
        var cloth = new MeshBuilder { Bevel = 0 };
        const int Folds = 8;
        // Two sides, in waves that grow towards the free end.
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            var first = 0;
            for (var i = 0; i <= Folds; i++)
            {
                var along = (float)i / Folds;
                var wave = new Vector3(0.08f + (2.7f * along), 0, 0.26f * along * MathF.Sin(along * 8));
                var below = cloth.AddVertex(wave with { Y = 3.1f + (0.12f * along) }, Vector3.UnitZ * side);
                var above = cloth.AddVertex(wave with { Y = 4.75f - (0.18f * along) }, Vector3.UnitZ * side);
                if (i > 0)
                {
                    cloth.AddTriangle(first, first + 1, above, Vector3.UnitZ * side);
                    cloth.AddTriangle(first, above, below, Vector3.UnitZ * side);
                }
                first = below;
            }
        }
        return new MeshRenderer(cloth.ToMesh("Cloth"), new Material(Shader.Solid, "Cloth"));
    }

    /// <summary>Shows the way from an earlier state to the present one.</summary>
    private void Show(short previousCarrier, FlagState previous)
    {
        PaintForLocalPlayer();
        var before = _networkManager.TankControllerFromId(previousCarrier);
        if (!Role.Decides)
            CapturedBy = _networkManager.TankControllerFromId(_capturedById);
        // Who carries it himself needs a clear view.
        _beacon.Active = _flagState != FlagState.Stolen || CapturedBy is not { IsLocalPlayer: true };
        switch (_flagState, previous)
        {
            case (FlagState.Dropped, FlagState.Stolen):
                Lay(before.Exists() ? before.Object.Position : Object.Position);
                EventFlagDropped?.Invoke(this);
                break;
            case (FlagState.Stolen, _):
                if (CapturedBy.Exists() && (previous != FlagState.Stolen || previousCarrier != _capturedById))
                {
                    Follow(CapturedBy);
                    Object.LocalScale = new Vector3(CarriedScale);
                    EventStolen?.Invoke(CapturedBy);
                }
                if (CapturedBy.Exists() && CapturedBy.IsAlive
                    && Vector3.Distance(CapturedBy.Object.Position, Objective!.Position) < TipReach)
                    EventFlagInObjective?.Invoke(this);
                break;
            case (FlagState.InSpawn, FlagState.Stolen) when _recoveredById == Nobody:
                Stand();
                if (before.Exists())
                    EventCaptured?.Invoke(this, before);
                break;
            // Beside a defender it lies for too short a time to be told of.
            case (FlagState.InSpawn, not FlagState.InSpawn):
                Stand();
                EventRecovered?.Invoke(_networkManager.TankControllerFromId(_recoveredById));
                break;
        }
    }

    private void Follow(TankController carrier)
    {
        var place = carrier.TankVisual.FlagPosition ?? carrier.Object;
        Object.SetPose(place.Position, place.Rotation);
    }

    private void PaintForLocalPlayer()
    {
        if (_localPlayer.Exists() || (_localPlayer = _networkManager.LocalController) == null)
            return;
        var color = Team == _localPlayer.Team ? TeamsColor.Allies : TeamsColor.Enemys;
        foreach (var renderer in _renderers)
            renderer.Material!.Color = color;
        _beacon.Color = color.Fade(0.5f);
        _model.Active = true;
    }
}
