/*
 * Spreads the switching of colliders over frames with two queues that the pool's Process steps
 * through, deactivation first. DestroyImmediate calls Forget, so that no old entry touches an
 * object after its return.
 */
using Duskroll.Engine.Physics;

namespace Duskroll.Core.Unused.Pools;

public sealed partial class ObjectPool
{
    private const int CollidersPerFrame = 2;

    private readonly Queue<ColliderQueueEntry> _activationQueue = [];
    private readonly Queue<ColliderQueueEntry> _deactivationQueue = [];

    /// <summary>Enables or disables the next colliders. An object returns to the pool once all its colliders are disabled.</summary>
    private void StepColliders(Queue<ColliderQueueEntry> queue, bool on)
    {
        var left = CollidersPerFrame;
        while (queue.TryPeek(out var entry))
        {
            while (entry.Colliders.TryDequeue(out var collider))
            {
                collider.Enabled = on;
                // The limit is shared by all entries of a queue. An object with two colliders uses
                // it up, so its emptied entry is only removed in the next call.
                if (--left == 0)
                    return;
            }
            queue.Dequeue();
            if (!on && _instances.Contains(entry.Go))
                DestroyImmediate(entry.Go);
        }
    }

    private static void Forget(Queue<ColliderQueueEntry> queue, SceneObject copy)
    {
        // One full turn of the queue drops the object's entries and keeps the others in order.
        for (var left = queue.Count; left > 0; left--)
        {
            var entry = queue.Dequeue();
            if (entry.Go != copy)
                queue.Enqueue(entry);
        }
    }

    private readonly struct ColliderQueueEntry(SceneObject go)
    {
        public SceneObject Go { get; } = go;

        public Queue<Collider> Colliders { get; } = new(go.GetAllBelow<Collider>(inactive: true));
    }
}
