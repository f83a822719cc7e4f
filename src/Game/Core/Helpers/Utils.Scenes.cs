using Duskroll.Core.Unused.Pools;
using Duskroll.Engine.Drawing;

namespace Duskroll.Core.Helpers;

public static partial class Utils
{
    /// <summary>Finds a component by its object's tag, which is the name of its class.</summary>
    public static T? FindTypeTag<T>() where T : class => Host.Current.Scenes.FindTag(typeof(T).Name)?.Get<T>();

    /// <summary>Finds the nearest component on the object or its ancestors, also inactive ones.</summary>
    [Unused]
    public static T? GetComponentUpwards<T>(SceneObject item) where T : class => item.GetAbove<T>(inactive: true);

    /// <summary>Creates an object at the origin of its parent.</summary>
    [Unused]
    public static SceneObject Instantiate(Template original, SceneObject parent)
    {
        var made = ObjectManager.Make(original, null, parent);
        ResetLocal(made);
        return made;
    }

    [Unused]
    public static SceneObject Instantiate(Template original, Vector3 localPosition, Quaternion localRotation, SceneObject parent)
    {
        var made = ObjectManager.Make(original, null, parent);
        (made.LocalPosition, made.LocalRotation) = (localPosition, localRotation);
        return made;
    }

    /// <summary>Creates an active list item.</summary>
    [Unused]
    public static SceneObject InstantiateListItem(Template template, SceneObject parent)
    {
        var made = ObjectManager.Make(template, null, parent);
        (made.LocalPosition, made.LocalScale) = (Vector3.Zero, Vector3.One);
        made.Active = true;
        return made;
    }

    [Unused]
    public static void ResetLocal(SceneObject item) =>
        (item.LocalPosition, item.LocalRotation, item.LocalScale) = (Vector3.Zero, Quaternion.Identity, Vector3.One);

    /// <summary>Scales a size down uniformly until it fits into the target. Axes that are 0 are ignored.</summary>
    [Unused]
    public static Vector3 ResizeToFit(Vector3 size, Vector3 target)
    {
        for (var axis = 0; axis < 3; axis++)
        {
            if (target[axis] != 0 && size[axis] != 0 && size[axis] > target[axis])
                size *= target[axis] / size[axis];
        }
        return size;
    }

    /// <summary>Returns true when an exclusion mask doesn't contain the layer.</summary>
    [Unused]
    public static bool ContainsLayer(int layerMask, int layer) => (layerMask & (1 << layer)) == 0;

    /// <summary>Draws a cross in the world, for debugging.</summary>
    [Unused]
    public static void DrawCross(Vector3 position, float size, Color color, float duration)
    {
        var cross = new SceneObject("Cross");
        foreach (var axis in new[] { Vector3.UnitX, Vector3.UnitY, Vector3.UnitZ })
        {
            var line = new RibbonRenderer { IsTrail = false, Width = size / 20, EndWidth = size / 20, Color = color, EndColor = color };
            line.SetPoints([position - (axis * size / 2), position + (axis * size / 2)]);
            cross.AddChild(line.Object);
        }
        Host.Current.Scenes.Current.Add(cross);
        cross.Destroy(duration);
    }

    /// <summary>Shows an effect, at most once in <see cref="RepeatMinTime"/>.</summary>
    [Unused]
    public sealed class ParticleFX(Template prefab)
    {
        private Scene? _scene;
        private double _time;

        public Template Prefab { get; } = prefab;

        public Vector3 ParticleOffset { get; init; }

        /// <summary>Rotation in degrees.</summary>
        public Vector3 ParticleRotation { get; init; }

        /// <summary>Minimum time between two effects, and before the first one in a scene, in seconds.</summary>
        public float RepeatMinTime { get; init; }

        public float TimeToDestroy { get; init; }

        /// <summary>Returns null when it is too early for another effect.</summary>
        public SceneObject? ShowEffect(IObjectManager manager, Vector3 target)
        {
            var scene = Host.Current.Scenes.Current;
            if (scene.Time < (scene == _scene ? _time : 0) + RepeatMinTime)
                return null;
            var shown = manager.Instantiate(Prefab, target + ParticleOffset, Maths.Euler(ParticleRotation));
            manager.Destroy(shown, TimeToDestroy);
            (_scene, _time) = (scene, scene.Time);
            return shown;
        }
    }
}
