/*
 * Poses tanks, crates and coins in front of the hangars for pictures. Each class passes its name,
 * the camera's place, target and field of view, and often its tanks to HangarPhotoPage. Make there
 * builds the hangar, aims the camera, paints and places those tanks, and calls Furnish last, where
 * classes add other objects. PatternAt and HasSnow are the other points to override. The camera
 * stands at negative z, so a larger z is further away, and a larger x is further right.
 */
using Duskroll.Battle.View;
using Duskroll.Battle.View.Tanks;
using Duskroll.Data;
using Duskroll.Engine.Assets;
using Duskroll.Engine.Models;
using Duskroll.Garage.Windows;
using Duskroll.Ui.Widgets;

namespace Duskroll.Gallery.Garage;

/// <summary>Source of a picture for cards and posters, taken in front of the hangars. <c>tools/photos.sh NAME</c> renders it.</summary>
internal abstract class HangarPhotoPage(
    string name, Vector3 from, Vector3 to, float fieldOfView, params (string Tank, float X, float Z, float Yaw)[] tanks) : GalleryPage
{
    public override string Name => $"photos/{name}";

    public override float ShotAfter => 1;

    protected virtual bool HasSnow => false;

    public override void Make(Scene scene)
    {
        var hangar = scene.Add(new Hangar());
        hangar.HasSnow = HasSnow;
        hangar.Camera.FieldOfView = fieldOfView;
        // Set before LookAt, which aims from the place where the camera is.
        hangar.Camera.Object.Position = from;
        hangar.Camera.Object.LookAt(to);
        foreach (var (tank, x, z, yaw) in tanks)
        {
            var made = TankVisuals.MakeModel(scene.Host.Get<AssetStore>().Load<TankDesign>(tank)).Object;
            // Null leaves the tank in the paint it was made with. Only x tells the tanks apart
            // here, so two tanks at the same x get the same pattern.
            if (PatternAt(x) is { } pattern)
                made.Get<TankVisualCustoms>()!.ApplyPattern(
                    GameData.Current.Patterns.First(known => known.Name == pattern).CreatePatternItem());
            made.SetPose(new(x, 0, z), Maths.Euler(0, yaw, 0));
            scene.Add(made);
        }
        // Comes last, so that Furnish finds the hangar and the tanks already in the scene.
        Furnish(scene, scene.Host.Get<ModelKit>());
    }

    /// <summary>Adds objects besides the tanks.</summary>
    protected virtual void Furnish(Scene scene, ModelKit kit)
    {
    }

    /// <summary>
    /// Places an object at height 0, with yaw in degrees. The size replaces the object's scale on
    /// all three axes, so a scale set earlier is lost. The pose is complete before the object joins
    /// the scene.
    /// </summary>
    protected static void Put(Scene scene, SceneObject thing, float x, float z, float yaw, float size = 1)
    {
        thing.SetPose(new(x, 0, z), Maths.Euler(0, yaw, 0));
        thing.LocalScale = new(size);
        scene.Add(thing);
    }

    /// <summary>
    /// Makes a crate from the design of the chest with this name, and throws when there is none.
    /// The lid is the angle in degrees by which it stands open; zero leaves it as the model has it.
    /// </summary>
    protected static SceneObject MakeCrate(ModelKit kit, string name, float lid = 0)
    {
        var crate = kit.MakeCrate(GameData.Current.Chests.First(chest => chest.Name == name).Design);
        if (lid > 0)
            crate.Children.First(static part => part.Name == "Lid").LocalAngles = new(-lid, 0, 0);
        return crate;
    }

    /// <summary>The pattern of the tank at this position.</summary>
    protected virtual string? PatternAt(float x) => null;
}

/// <summary>
/// One tank in front and two pairs behind it, at z 5 and 11, all turned alike.
/// </summary>
internal sealed class LegionMissionPhoto() : HangarPhotoPage(
    "legion-mission", new(-1.2f, 1.1f, -12.5f), new(0.1f, 2, 0), 38, ("palisade", 0, 0, 165), ("bramble-mk-ii", -6, 5, 165),
    ("blackthorn", 6.4f, 5, 165), ("squall", -12.5f, 11, 165), ("hawthorn", 13, 11, 165));

internal sealed class OrdersPhoto() : HangarPhotoPage("orders", new(0.2f, 1.1f, -12.8f), new(0.2f, 1, 0), 24, ("wildfire", 0.3f, 3, 150));

/// <summary>For season orders, which pay in season coins and crates.</summary>
internal sealed class SeasonOrdersPhoto() : HangarPhotoPage("season-orders", new(0.2f, 1.1f, -12.8f), new(0.2f, 1, 0), 24)
{
    protected override void Furnish(Scene scene, ModelKit kit)
    {
        Put(scene, MakeCrate(kit, "Gold Crate"), 0.3f, 0.6f, 160, 1.7f);
        // On the right, beside the text.
        var coin = kit.MakeCoin(new(0xFFA92E));
        // Set by hand because the coin floats at 1.15 and leans by 8 degrees, while Put knows only
        // height 0 and upright objects.
        coin.SetPose(new(3, 1.15f, -1), Maths.Euler(-8, 166, 0));
        coin.LocalScale = new(2.1f);
        scene.Add(coin);
        // At the same x as the coin but a little closer to the camera, so the heap lies before it.
        Put(scene, kit.MakeCoins(new(0xFFA92E), new(1, 0.8f), 0.35f), 3, -1.6f, 0, 1.9f);
    }
}

/// <summary>
/// The camera looks along x 0 and the tank stands at 3.2, which keeps the left side of the picture
/// free.
/// </summary>
internal sealed class FullPayPhoto() : HangarPhotoPage("full-pay", new(0, 1.5f, -14.5f), new(0, 1.45f, 0), 20, ("wildfire", 3.2f, 0, 212));

/// <summary>Two legions that face each other.</summary>
internal sealed class LegionWarPhoto() : HangarPhotoPage(
    "legion-war", new(0, 1.3f, -12.4f), new(0, 2.25f, 0), 27, ("palisade", -7.9f, 0, 112), ("redoubt", 7.9f, 0.3f, -112))
{
    /// <summary>
    /// The tank at -7.9 gets Hedgerow and the one at 7.9 gets Dune. Their yaws of 112 and -112
    /// mirror each other.
    /// </summary>
    protected override string PatternAt(float x) => x < 0 ? "Hedgerow" : "Dune";
}

/// <summary>A waiting column of tanks.</summary>
internal sealed class LegionColumnPhoto() : HangarPhotoPage(
    "legion-column", new(0.2f, 1.9f, -15), new(0.2f, 1, 0), 34, ("blackthorn", -1.6f, 0, 172), ("squall", -7.4f, 6, 172),
    ("bramble-mk-ii", -13, 12, 172), ("squall", 5.6f, 6.5f, 172), ("bramble-mk-ii", 11.5f, 12, 172));

/// <summary>
/// Each tank stands about 6 units further left and 7 further back than the one before it, which
/// makes a slanting line.
/// </summary>
internal sealed class ConvoyPhoto() : HangarPhotoPage(
    "convoy", new(0.6f, 1.8f, -14.2f), new(1.9f, 0.75f, 4), 30, ("bramble-mk-ii", 3.6f, -1.5f, 142), ("hawthorn", -2.2f, 5.4f, 142),
    ("bulwark", -8.6f, 13, 142), ("squall", -15, 20.6f, 142))
{
    protected override void Furnish(Scene scene, ModelKit kit)
    {
        // Opened by 70 degrees, since a closed lid would hide the silver.
        var open = MakeCrate(kit, "Silver Crate", 70);
        kit.FillWithSilver(open);
        Put(scene, open, 2.8f, -5.4f, 190, 0.7f);
        Put(scene, MakeCrate(kit, "Silver Crate"), 4.6f, -4.7f, 212, 0.7f);
    }
}

/// <summary>
/// The camera aims at a point only about 4 units ahead, so the crates stand near z -8 and the
/// hangars are mere background.
/// </summary>
internal sealed class CratesPhoto() : HangarPhotoPage("crates", new(0, 1.1f, -13.2f), new(0.1f, 0.5f, -9), 36)
{
    protected override void Furnish(Scene scene, ModelKit kit)
    {
        // The closed crates mirror each other about x 0.85, where the open one stands: -0.8 and
        // 2.5 are equally far from it, as are 0 and 1.7. The yaws do the same about 180, and the
        // inner pair stands further back.
        foreach (var (name, x, z, yaw) in (ReadOnlySpan<(string, float, float, float)>)
            [
                ("Bronze Crate", -0.8f, -8.4f, 155), ("Silver Crate", 0, -7.8f, 168), ("Platinum Crate", 1.7f, -7.8f, 192),
                ("Diamond Crate", 2.5f, -8.4f, 205),
            ])
            Put(scene, MakeCrate(kit, name), x, z, yaw, 0.6f);
        var open = MakeCrate(kit, "Gold Crate", 75);
        kit.FillWithSilver(open);
        Put(scene, open, 0.85f, -9, 180, 0.75f);
    }
}

/// <summary>
/// Five pictures use this camera, and four of them also this place and yaw for the tank: the
/// starter pack, the first purchase and the tank in parts besides this one. Change them together to
/// keep them alike.
/// </summary>
internal sealed class TankSalePhoto()
    : HangarPhotoPage("tank-sale", new(0.3f, 1.2f, -9.6f), new(-0.9f, 1.25f, 0), 38, ("ironwood", 0.1f, 0.6f, 161));

internal sealed class WorkshopPhoto()
    : HangarPhotoPage("workshop", new(1.6f, 1.8f, -6.5f), new(0.6f, 1.9f, 0), 34, ("ironwood", -0.2f, 0, 120));

/// <summary>Every player's first tank, in the paint of the starter pack and with its money.</summary>
internal sealed class StarterPackPhoto()
    : HangarPhotoPage("starter-pack", new(0.3f, 1.2f, -9.6f), new(-0.9f, 1.25f, 0), 38, ("thistle", 0.1f, 0.6f, 161))
{
    /// <summary>
    /// There is a single tank, so its position doesn't matter.
    /// </summary>
    protected override string PatternAt(float x) => "Ember";

    protected override void Furnish(Scene scene, ModelKit kit)
    {
        // This heap lies before the tank, and the next one to its right.
        Put(scene, kit.MakeCoins(new(0xF2B92E), new(0.7f, 0.6f), 0.3f, 5), -0.1f, -2.4f, 80, 0.8f);
        Put(scene, kit.MakeCoins(new(0xC9CED2), new(1, 0.8f), 0.4f, 3), 2.9f, -1, 40, 0.8f);
    }
}

/// <summary>The gift for the first payment.</summary>
internal sealed class FirstPurchasePhoto()
    : HangarPhotoPage("first-purchase", new(0.3f, 1.2f, -9.6f), new(-0.9f, 1.25f, 0), 38, ("whirl", 0.1f, 0.6f, 161))
{
    protected override string PatternAt(float x) => "Ember";

    protected override void Furnish(Scene scene, ModelKit kit) =>
        Put(scene, kit.MakeCoins(new(0xF2B92E), new(0.7f, 0.6f), 0.3f, 5), 2.9f, -1, 80, 0.8f);
}

/// <summary>The gift for the first payment of players who own its tank.</summary>
internal sealed class FirstPurchaseCratePhoto()
    : HangarPhotoPage("first-purchase-crate", new(0.3f, 1.2f, -9.6f), new(-0.9f, 1.25f, 0), 38)
{
    protected override void Furnish(Scene scene, ModelKit kit)
    {
        // The crate takes about the place that the tank has in FirstPurchasePhoto, so no tanks are
        // passed to the base class.
        Put(scene, MakeCrate(kit, "Gold Crate"), 0.4f, 0, 200, 1.5f);
        Put(scene, kit.MakeCoins(new(0xF2B92E), new(0.7f, 0.6f), 0.3f, 5), 2.6f, -1, 80, 1.1f);
    }
}

/// <summary>The tank that is sold in three packs.</summary>
internal sealed class TankInPartsPhoto()
    : HangarPhotoPage("tank-in-parts", new(0.3f, 1.2f, -9.6f), new(-0.9f, 1.25f, 0), 38, ("bramble-mk-ii", 0.1f, 0.6f, 161));

internal sealed class PursePhoto() : HangarPhotoPage("purse", new(0, 0.9f, -13.2f), new(-0.6f, 0.5f, -9), 36)
{
    protected override void Furnish(Scene scene, ModelKit kit)
    {
        // Three heaps at different depths, z -10, -8.8 and -7.4. The closest is the smallest, so
        // it doesn't cover the others.
        Put(scene, kit.MakeCoins(new(0xF2B92E), new(1, 0.8f), 0.5f), 0.5f, -8.8f, 0, 1.15f);
        Put(scene, kit.MakeCoins(new(0xC9CED2), new(1, 0.8f), 0.4f, 3), 1.6f, -7.4f, 40, 1.2f);
        Put(scene, kit.MakeCoins(new(0xF2B92E), new(0.7f, 0.6f), 0.2f, 5), -0.5f, -10, 80, 0.7f);
    }
}

internal sealed class RechargePhoto() : HangarPhotoPage("recharge", new(0, 0.9f, -13.2f), new(-0.6f, 0.5f, -9), 36)
{
    protected override void Furnish(Scene scene, ModelKit kit)
    {
        var open = MakeCrate(kit, "Gold Crate", 80);
        kit.FillWithGold(open);
        Put(scene, open, 0.9f, -8.4f, 195, 0.8f);
        // The coins lie before the crate, and the cup stands to its left.
        Put(scene, kit.MakeCoins(new(0xF2B92E), new(1, 0.8f), 0.4f), 0.9f, -9.6f, 0, 0.45f);
        Put(scene, kit.MakeCup(new(0xC9CED2)), 0, -8.6f, 170, 0.8f);
    }
}

/// <summary>
/// The tank at z 4 is background; the shells stand more than 12 units closer to the camera.
/// </summary>
internal sealed class ShellsPhoto() : HangarPhotoPage("shells", new(0, 0.9f, -13.2f), new(-0.6f, 0.7f, -9), 36, ("citadel", 5, 4, 150))
{
    protected override void Furnish(Scene scene, ModelKit kit)
    {
        // Seven supplies from x -0.6 to 1.92, alternating between z -8.4 and -7.8, each turned 9
        // degrees further than the last. Numbers 1 and 4 are Shells, the other five Shell.
        for (var i = 0; i < 7; i++)
            Put(
                scene, kit.MakeSupply(i % 3 == 1 ? Supply.Shells : Supply.Shell), (i * 0.42f) - 0.6f, -8.4f + (i % 2 * 0.6f), 160 + (i * 9),
                0.75f);
    }
}

internal sealed class LevelGiftsPhoto() : HangarPhotoPage(
    "level-gifts", new(0.3f, 1.2f, -11.6f), new(-0.4f, 1.1f, 0), 36, ("thistle", 1.4f, 0, 205), ("whirl", 6.2f, 6, 205))
{
    /// <summary>
    /// At z -5 the crate stands closer to the camera than both tanks.
    /// </summary>
    protected override void Furnish(Scene scene, ModelKit kit) => Put(scene, MakeCrate(kit, "Platinum Crate"), 3, -5, 205, 0.7f);
}

internal sealed class FestivalPhoto() : HangarPhotoPage("festival", new(0.2f, 1.5f, -12.2f), new(-0.4f, 1.3f, 0), 36)
{
    protected override void Furnish(Scene scene, ModelKit kit)
    {
        foreach (var (name, x, z, yaw) in
            (ReadOnlySpan<(string, float, float, float)>)[("citadel", 2.6f, 0.6f, 208), ("squall", -4.6f, 5.2f, 150)])
        {
            // Made here and not passed to the base class, because Lighter needs the TankModel, and
            // Make keeps only its object.
            var tank = kit.MakeTank(scene.Host.Get<AssetStore>().Load<TankDesign>(name));
            Put(scene, tank.Object, x, z, yaw);
            tank.Object.Add(new Lighter(tank));
        }
    }

    /// <summary>Waits until the tank is in place before it measures the string of lights.</summary>
    internal sealed class Lighter(TankModel tank) : Component
    {
        /// <summary>
        /// The lights become a child of the tank's object and so follow it. Lit is then set to the
        /// full count, so the whole string shines.
        /// </summary>
        protected override void OnStart()
        {
            var lights = new FairyLights(tank);
            tank.Object.AddChild(lights.Object);
            lights.Lit = FairyLights.Count;
        }
    }
}

/// <summary>The tank of the Christmas offer, in its paint.</summary>
internal sealed class ChristmasPackPhoto() : HangarPhotoPage("christmas-pack", new(0.2f, 1.5f, -12.2f), new(-0.9f, 1.4f, 0), 36)
{
    protected override bool HasSnow => true;

    protected override void Furnish(Scene scene, ModelKit kit)
    {
        // Made here for Lighter, as in FestivalPhoto, but through TankVisuals, whose models have
        // the TankVisualCustoms that apply paint. PatternAt is asked only about tanks passed to
        // the constructor, so the pattern is applied by hand.
        var tank = TankVisuals.MakeModel(scene.Host.Get<AssetStore>().Load<TankDesign>("palisade"));
        tank.Object.Get<TankVisualCustoms>()!.ApplyPattern(
            GameData.Current.Patterns.First(static pattern => pattern.Name == "Frost").CreatePatternItem());
        Put(scene, tank.Object, 2.2f, 0.6f, 212);
        tank.Object.Add(new FestivalPhoto.Lighter(tank));
    }
}

/// <summary>
/// Has the camera of FullPayPhoto, and the crate stands exactly where the tank does there, with the
/// same yaw. The two heaps of coins lie on either side of it.
/// </summary>
internal sealed class ExtraCardPhoto() : HangarPhotoPage("extra-card", new(0, 1.5f, -14.5f), new(0, 1.45f, 0), 20)
{
    protected override void Furnish(Scene scene, ModelKit kit)
    {
        Put(scene, MakeCrate(kit, "Gold Crate"), 3.2f, 0, 212, 2.3f);
        Put(scene, kit.MakeCoins(new(0xC9CED2), new(1, 0.8f), 0.4f, 3), 0.6f, 0, 40, 1.4f);
        Put(scene, kit.MakeCoins(new(0xF2B92E), new(0.7f, 0.6f), 0.3f, 5), 5.7f, -0.4f, 80, 1.5f);
    }
}

/// <summary>Freshly painted tanks.</summary>
internal sealed class PaintPhoto() : HangarPhotoPage(
    "paint", new(0.3f, 1.5f, -12.6f), new(-0.2f, 1.1f, 0), 36, ("nightfall", 1.5f, 0, 145), ("nightfall", -2.9f, 4.5f, 145),
    ("nightfall", -7.3f, 9, 145))
{
    /// <summary>
    /// The tanks at 1.5, -2.9 and -7.3 get Ember, Dazzle and Wasp. Moving one across x 0 or -4
    /// changes its paint.
    /// </summary>
    protected override string PatternAt(float x) => x > 0 ? "Ember" : x > -4 ? "Dazzle" : "Wasp";
}

/// <summary>The hangars on days without an event.</summary>
internal sealed class QuietPhoto()
    : HangarPhotoPage("quiet", new(0, 1.6f, -14.5f), new(0, 3, 0), 36, ("hawthorn", 9, 10, 215));
