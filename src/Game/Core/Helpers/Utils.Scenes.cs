using Duskroll.Core.Unused.Pools;
using Duskroll.Engine.Drawing;

namespace Duskroll.Core.Helpers;

public static partial class Utils
{
    /// <summary>The component of the scene object that is tagged with its class name.</summary>
    public static T? FindTypeTag<T>() where T : class => Host.Current.Scenes.FindTag(typeof(T).Name)?.Get<T>();

    /// <summary>The nearest component on the object itself or above it, switched off or not.</summary>
    [Unused]
    public static T? GetComponentUpwards<T>(SceneObject item) where T : class => item.GetAbove<T>(inactive: true);

    /// <summary>Makes an object in the middle of its parent.</summary>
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

    /// <summary>Makes an item of a list, switched on.</summary>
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

    /// <summary>Shrinks a size evenly until it fits into the target; an axis that is 0 in either does not count.</summary>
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

    /// <summary>Whether a mask of layers to leave out leaves this one in.</summary>
    [Unused]
    public static bool ContainsLayer(int layerMask, int layer) => (layerMask & (1 << layer)) == 0;

    /// <summary>Marks a place in the world while something is being developed.</summary>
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

    /// <summary>An effect that is shown at a place in the world, but not too often.</summary>
    [Unused]
    public sealed class ParticleFX(Template prefab)
    {
        private Scene? _scene;
        private double _time;

        public Template Prefab { get; } = prefab;

        public Vector3 ParticleOffset { get; init; }

        /// <summary>Degrees.</summary>
        public Vector3 ParticleRotation { get; init; }

        /// <summary>The shortest time between two shows, and before the first one of a scene.</summary>
        public float RepeatMinTime { get; init; }

        public float TimeToDestroy { get; init; }

        /// <summary>Answers nothing when it is too early to show the effect again.</summary>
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
