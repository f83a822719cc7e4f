/*
 * Turns the poses after a physics step into begin and end events. ReportTouches lets FindTouches
 * measure the pairs near each collider that has a body, stamps those that touch with the number of
 * the round, and ends the pairs whose stamp is old. Pairs stay in _touches between steps, while
 * _begun and _ended are emptied after each report. Events go out last, ends before begins, to the
 * listeners on both sides.
 */
using Jitter2.Collision;

namespace Duskroll.Engine.Physics;

// Contact tracking: compares touching pairs with those of the last step. At least one collider of a pair must belong to a body.
public sealed partial class PhysicsWorld
{
    /// <summary>Distance up to which solids count as touching, since the solver pushes them slightly apart.</summary>
    private const float ContactGap = 0.01f;

    /// <summary>Distance at which a contact ends. It is larger than <see cref="ContactGap"/>, so that leaning on a wall is one contact
    /// (hysteresis).</summary>
    private const float PartingGap = 0.03f;

    private readonly Dictionary<long, Touch> _touches = [];
    private readonly List<Touch> _begun = [];
    private readonly List<Touch> _ended = [];
    private int _round;

    private void ReportTouches()
    {
        _round++;
        for (var i = 0; i < _colliders.Count; i++)
        {
            if (_colliders[i] is { Body: not null, InPhysics: true } collider)
                FindTouches(collider);
        }
        foreach (var touch in _touches.Values)
        {
            // FindTouches renews the stamp of each pair that still touches, so an older stamp
            // means that the pair was not found in this step.
            if (touch.Round != _round)
                _ended.Add(touch);
        }
        foreach (var touch in _ended)
            _touches.Remove(touch.Key);
        // Listeners may change the world, so the lists are complete before any is called.
        _ended.Sort(Touch.Order);
        foreach (var touch in _ended)
            Tell(touch, began: false);
        _begun.Sort(Touch.Order);
        foreach (var touch in _begun)
            Tell(touch, began: true);
        _ended.Clear();
        _begun.Clear();
    }

    private void FindTouches(Collider collider)
    {
        var bounds = collider.Bounds;
        // The search box grows by the larger gap, or an old contact between the two gaps would be
        // missed and end too early.
        FindNear(bounds with { Extents = bounds.Extents + new Vector3(PartingGap) }, _touching[collider.Object.Layer], triggers: true);
        foreach (var near in _near)
        {
            var other = near.Owner;
            // Each pair of bodies is only checked from one side.
            if (other.Body == collider.Body || (other.Body != null && other.Serial < collider.Serial)
                || (other.IsTrigger && collider.IsTrigger))
                continue;
            var (a, b) = collider.Serial < other.Serial ? (collider, other) : (other, collider);
            // The lower serial fills the upper half, so a pair has one key whichever side found
            // it. Serials 3 and 7 give 3 * 2^32 + 7 = 12884901895.
            var key = ((long)a.Serial << 32) | (uint)b.Serial;
            var isTrigger = a.IsTrigger || b.IsTrigger;
            var isOld = _touches.TryGetValue(key, out var touch) && touch.IsTrigger == isTrigger;
            // A collider can have many shapes; once one of them has proved the touch in this
            // round, the others need no check.
            if (isOld && touch.Round == _round)
                continue;
            // At 0.02 apart, a solid pair keeps an old contact but can't begin one. Trigger pairs
            // must overlap or have no gap at all.
            if (!AreWithin(collider, near, isTrigger ? 0 : isOld ? PartingGap : ContactGap))
                continue;
            touch = new Touch(key, a, b, isTrigger, _round);
            _touches[key] = touch;
            if (!isOld)
                _begun.Add(touch);
        }
    }

    private static bool AreWithin(Collider collider, ColliderShape other, float gap)
    {
        foreach (var own in collider.Shapes)
        {
            var (a, b) = (own.RigidBody, other.RigidBody);
            // Distance returns false for overlapping shapes, which have no gap to measure, so that
            // counts as touching too.
            if (!NarrowPhase.Distance(
                own, other, a.Orientation, b.Orientation, a.Position, b.Position, out _, out _, out _, out var distance) || distance <= gap)
                return true;
        }
        return false;
    }

    private static void Tell(Touch touch, bool began)
    {
        Tell(touch.A, touch.B, touch.IsTrigger, began);
        Tell(touch.B, touch.A, touch.IsTrigger, began);
    }

    private static void Tell(Collider own, Collider other, bool isTrigger, bool began)
    {
        // Checked for each side, since a listener that was told earlier may have destroyed this
        // collider.
        if (!own.Exists())
            return;
        Tell(own.Object, own, other, isTrigger, began);
        // Without the comparison, a collider on the body's own object would be told twice.
        if (own.Body.Exists() && own.Body.Object != own.Object)
            Tell(own.Body.Object, own, other, isTrigger, began);
    }

    private static void Tell(SceneObject item, Collider own, Collider other, bool isTrigger, bool began)
    {
        // An index instead of an enumerator, so that listeners can add or remove components
        // meanwhile.
        for (var i = 0; i < item.Components.Count; i++)
        {
            if (item.Components[i] is not ITouchListener listener)
                continue;
            // A listener that fails is logged and doesn't keep the others from their event.
            try
            {
                switch (isTrigger, began)
                {
                    case (false, true): listener.ContactBegan(own, other); break;
                    case (false, false): listener.ContactEnded(own, other); break;
                    case (true, true): listener.TriggerEntered(own, other); break;
                    case (true, false): listener.TriggerLeft(own, other); break;
                }
            }
            catch (Exception e)
            {
                Log.Error($"Error in a touch of {listener}", e);
            }
        }
    }

    private readonly record struct Touch(long Key, Collider A, Collider B, bool IsTrigger, int Round)
    {
        public static readonly Comparison<Touch> Order = static (a, b) => a.Key.CompareTo(b.Key);
    }
}
