using Duskroll.Battle.View;
using Duskroll.Battle.View.Tanks;
using Duskroll.Data;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Models;

namespace Duskroll.Gallery.Models;

/// <summary>Each tank with a decal, as seen in the garage: new, half upgraded and fully upgraded. Shows four at a time; <c>--film
/// models/tank-decals FOLDER --every 1 --for 8</c> takes a picture of each group.</summary>
internal sealed class TankDecalsPage : GalleryPage
{
    private const int Columns = 4;
    private const int Rows = 3;

    /// <summary>Displayed length of each turret, in metres.</summary>
    private const float Length = 2.6f;

    private static readonly Quaternion _turn = Quaternion.Concatenate(Maths.Euler(0, 124, 0), Maths.Euler(-12, 0, 0));

    public override string Name => "models/tank-decals";

    public override void Make(Scene scene)
    {
        scene.Add(new Light { Color = new(0xFFD0A0), Intensity = 1.4f, Object = { Rotation = Maths.Euler(24, 52, 0) } });
        scene.Add(new Sky { HazeDistance = 100000 });
        // From a great distance, so that all tanks are seen from the same angle.
        var camera = scene.Add(new Camera { FieldOfView = 7, Object = { Tag = Camera.MainTag, Position = new(0, 0, -100) } });
        var (kit, seconds, tanks) = (scene.Host.Get<ModelKit>(), 0, new List<SceneObject>());
        var decal = GameData.Current.Decals.First(static decal => decal.Name == "Setting Sun").CreateDecalItem();
        foreach (var group in Designs.All(scene.Host).Chunk(Columns))
            camera.After(seconds++, () => Show(group));

        void Show(TankDesign[] designs)
        {
            tanks.ForEach(static tank => tank.Destroy());
            tanks.Clear();
            for (var i = 0; i < designs.Length * Rows; i++)
                tanks.Add(Make(designs[i / Rows], i / Rows, i % Rows));
        }

        SceneObject Make(TankDesign design, int column, int row)
        {
            var (tank, part, size) = (TankVisuals.MakeModel(design), row / (Rows - 1f), Length / design.Turret.Length);
            kit.Fit(tank, new(part, part, part, part, part));
            tank.Get<TankVisualCustoms>()!.ApplyDecal(decal);
            tank.Object.LocalScale = new(size);
            // Lower rows are nearer to the camera.
            var place = new Vector3((column - ((Columns - 1) / 2f)) * 5.3f, 3.9f - (row * 3.6f), row * -8);
            tank.Object.SetPose(place - Vector3.Transform(design.TurretPlace * size, _turn), _turn);
            return scene.Add(tank).Object;
        }
    }
}
