/*
 * Draws a flag and turns changes of its state into poses and events. Build puts the pole, cloth
 * and light column under a model that stays hidden until PaintForLocalPlayer knows the local
 * player's team. OnAfterFrame waves the cloth and keeps a stolen flag on its living carrier. Show
 * compares the former carrier and state with the present ones, moves the flag, switches the beam
 * and raises the event for that transition.
 */
using Duskroll.Battle.Sim;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Models;

namespace Duskroll.Battle.Net.Modes;

// Rendering of a flag.
public sealed partial class FlagController
{
    /// <summary>Distance to the base in metres within which the carrier is told why he can't score.</summary>
    private const float TipReach = 3;

    /// <summary>Distance of the cloth from the pole's axis, in metres.</summary>
    private const float ClothStart = 0.08f;
    private const float ClothLength = 2.7f;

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
            Wave();
        // Show poses the flag only when a carrier takes it, so it has to be moved along here in
        // each frame.
        if (Role.Presents && _flagState == FlagState.Stolen && CapturedBy.Exists() && CapturedBy.IsAlive)
            Follow(CapturedBy);
    }

    /// <summary>Animates the cloth: waves and their normals run towards the free end.</summary>
    private void Wave()
    {
        const float Height = 0.34f;
        const float Waves = 8;
        // Dropping full turns doesn't change the sine, and keeps the number small enough for a
        // precise float.
        var phase = (float)(Clock.Time * 7 % Math.Tau);
        _renderers[0].Object.LocalRotation = Maths.Euler(0, 9 * (float)Math.Sin(Clock.Time * 2.3), 0);
        var cloth = _renderers[0].Mesh!;
        var (places, normals) = (cloth.Vertices, cloth.Normals);
        for (var i = 0; i < places.Length; i++)
        {
            // Runs from 0 at the pole to 1 at the free end: x = 1.43 gives 1.35 / 2.7 = 0.5.
            var along = (places[i].X - ClothStart) / ClothLength;
            var (sin, cos) = MathF.SinCos((along * Waves) - phase);
            // The wave grows with the distance from the pole: 0 at the pole, at most 0.17 halfway
            // and 0.34 at the free end.
            places[i].Z = Height * along * sin;
            // Slope of the wave along x, leaving out the part that comes from its growing height.
            // The vector (-slope, 0, 1) is perpendicular to it.
            var slope = Height * along * cos * Waves / ClothLength;
            // The old normal's sign tells which side the vertex belongs to, so the two sides keep
            // facing opposite ways.
            normals[i] = Vector3.Normalize(new Vector3(-slope, 0, 1)) * MathF.Sign(normals[i].Z);
        }
        cloth.Changed();
    }

    private static MeshRenderer MakeCloth()
    {
        var cloth = new MeshBuilder { Bevel = 0 };
        const int Folds = 8;
        // Both sides of the cloth.
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            var first = 0;
            // Eight folds need nine columns of two vertices each.
            for (var i = 0; i <= Folds; i++)
            {
                var along = (float)i / Folds;
                var x = ClothStart + (ClothLength * along);
                // The cloth tapers from a height of 1.65 at the pole (3.1 to 4.75) to 1.35 at the
                // free end (3.22 to 4.57).
                var below = cloth.AddVertex(new Vector3(x, 3.1f + (0.12f * along), 0), Vector3.UnitZ * side);
                var above = cloth.AddVertex(new Vector3(x, 4.75f - (0.18f * along), 0), Vector3.UnitZ * side);
                if (i > 0)
                {
                    // Here first is the lower vertex of the previous column and first + 1 its
                    // upper one, so each column's vertices must be added in this order, one right
                    // after the other.
                    cloth.AddTriangle(first, first + 1, above, Vector3.UnitZ * side);
                    cloth.AddTriangle(first, above, below, Vector3.UnitZ * side);
                }
                first = below;
            }
        }
        return new MeshRenderer(cloth.ToMesh("Cloth"), new Material(Shader.Solid, "Cloth"));
    }

    /// <summary>Updates the flag after a change of its state, and raises the matching events.</summary>
    private void Show(short previousCarrier, FlagState previous)
    {
        PaintForLocalPlayer();
        var before = _networkManager.TankControllerFromId(previousCarrier);
        var dropPlace = before.Exists() ? before.Object.Position : Object.Position;
        if (!Role.Decides)
        {
            // The carrier may have left, and a driving tank isn't shown exactly at its position on the authority.
            dropPlace = CapturedBy?.ReceivedPosition ?? dropPlace;
            // Assigned only now, because the line above still needs the old carrier for the place
            // of the drop.
            CapturedBy = _networkManager.TankControllerFromId(_capturedById);
        }
        // No beam of light in the local player's own view.
        _beacon.Active = _flagState != FlagState.Stolen || CapturedBy is not { IsLocalPlayer: true };
        switch (_flagState, previous)
        {
            case (FlagState.Dropped, FlagState.Stolen):
                PlaceOnGround(dropPlace);
                EventFlagDropped?.Invoke(this);
                break;
            // Also taken when the flag was already stolen: a new carrier is announced again, while
            // for the same one only the distance to the objective is checked.
            case (FlagState.Stolen, _):
                if (CapturedBy.Exists() && (previous != FlagState.Stolen || previousCarrier != _capturedById))
                {
                    Follow(CapturedBy);
                    Object.LocalScale = new Vector3(CarriedScale);
                    EventStolen?.Invoke(CapturedBy);
                }
                // Lets CaptureTheFlagController show its tip to a local carrier who is near the
                // objective while his own flag is away.
                if (CapturedBy.Exists() && CapturedBy.IsAlive
                    && Vector3.Distance(CapturedBy.Object.Position, Objective!.Position) < TipReach)
                    EventFlagInObjective?.Invoke(this);
                break;
            // A flag that goes from a carrier to its base without a recoverer was captured. This
            // case must stay before the general return below, which would report it as recovered.
            case (FlagState.InSpawn, FlagState.Stolen) when _recoveredById == Nobody:
                ResetPose();
                if (before.Exists())
                    EventCaptured?.Invoke(this, before);
                break;
            // A flag that a defender returns at once was hardly dropped, so only the return is reported.
            case (FlagState.InSpawn, not FlagState.InSpawn):
                ResetPose();
                EventRecovered?.Invoke(_networkManager.TankControllerFromId(_recoveredById));
                break;
        }
    }

    private void Follow(TankController carrier)
    {
        // Falls back to the tank itself when its visual offers no place for a flag.
        var place = carrier.TankVisual.FlagPosition ?? carrier.Object;
        Object.SetPose(place.Position, place.Rotation);
    }

    private void PaintForLocalPlayer()
    {
        // The assignment inside the condition remembers the player, so painting is done once and
        // repeated only after that player's tank has ceased to exist.
        if (_localPlayer.Exists() || (_localPlayer = _networkManager.LocalController) == null)
            return;
        var color = Team == _localPlayer.Team ? TeamsColor.Allies : TeamsColor.Enemys;
        foreach (var renderer in _renderers)
        {
            renderer.Material!.Color = color;
            renderer.Material.SetColor("_Glow", color * new Color(0.6f, 0.6f, 0.6f));
        }
        _beacon.Color = color.Fade(0.5f);
        _model.Active = true;
    }
}
