using Duskroll.Battle.View;
using Duskroll.Battle.View.Tanks;
using Duskroll.Data;
using Duskroll.Engine.Assets;
using Duskroll.Engine.Models;
using Duskroll.Garage.Windows;

namespace Duskroll.Gallery.Garage;

/// A photograph before the hangars, for cards and posters. Take it with <c>--shot photos/NAME FILE.png --size 1080x660
/// --quality 3</c>, and put it into content/pictures/events as a JPEG.
internal abstract class HangarPhotoPage(string name, Vector3 from, Vector3 to, float fieldOfView, params (string Tank, float X, float Z, float Yaw)[] tanks) : GalleryPage
{
    public override string Name => $"photos/{name}";

    public override float ShotAfter => 1;

    public override void Make(Scene scene)
    {
        var hangar = scene.Add(new Hangar());
        hangar.Camera.FieldOfView = fieldOfView;
        hangar.Camera.Object.Position = from;
        hangar.Camera.Object.LookAt(to);
        foreach (var (tank, x, z, yaw) in tanks)
        {
            var made = TankVisuals.MakeModel(scene.Host.Get<AssetStore>().Load<TankDesign>(tank)).Object;
            if (PatternAt(x) is { } pattern)
                made.Get<TankVisualCustoms>()!.ApplyPattern(GameData.Current.Patterns.First(known => known.Name == pattern).CreatePatternItem());
            made.SetPose(new(x, 0, z), Maths.Euler(0, yaw, 0));
            scene.Add(made);
        }
    }

    /// What the tank there is painted with.
    protected virtual string? PatternAt(float x) => null;
}

internal sealed class LegionMissionPhoto() : HangarPhotoPage(
    "legion-mission", new(-1.2f, 1.1f, -12.5f), new(0.1f, 2, 0), 38, ("palisade", 0, 0, 165), ("bramble-mk-ii", -6, 5, 165), ("blackthorn", 6.4f, 5, 165), ("squall", -12.5f, 11, 165), ("hawthorn", 13, 11, 165));

/// Taken with <c>--size 1023x600</c>.
internal sealed class OrdersPhoto() : HangarPhotoPage("orders", new(0.2f, 1.1f, -12.8f), new(0.2f, 1, 0), 24, ("wildfire", 0.3f, 3, 150));

/// Taken with <c>--size 1460x400</c>.
internal sealed class FullPayPhoto() : HangarPhotoPage("full-pay", new(0, 1.5f, -14.5f), new(0, 1.45f, 0), 20, ("wildfire", 3.2f, 0, 212));

/// Two legions face each other. Taken with <c>--size 1840x460</c>.
internal sealed class LegionWarPhoto() : HangarPhotoPage(
    "legion-war", new(0, 1.3f, -12.4f), new(0, 2.25f, 0), 27, ("palisade", -7.9f, 0, 112), ("redoubt", 7.9f, 0.3f, -112))
{
    protected override string PatternAt(float x) => x < 0 ? "Hedgerow" : "Dune";
}

/// A column that waits. Taken with <c>--size 1458x838</c>.
internal sealed class LegionColumnPhoto() : HangarPhotoPage(
    "legion-column", new(0.2f, 1.9f, -15), new(0.2f, 1, 0), 34, ("blackthorn", -1.6f, 0, 172), ("squall", -7.4f, 6, 172), ("bramble-mk-ii", -13, 12, 172), ("squall", 5.6f, 6.5f, 172), ("bramble-mk-ii", 11.5f, 12, 172));
