namespace Duskroll.Engine.Physics;

/// <summary>Receives contact and trigger events, on the collider's own object and on the object of its body, even while the component is
/// disabled. Each begin event is followed by an end event, also when the other collider was destroyed: check it with
/// <c>Exists()</c>.</summary>
public interface ITouchListener
{
    /// <summary>Called when two solid colliders begin to touch.</summary>
    void ContactBegan(Collider own, Collider other) { }

    void ContactEnded(Collider own, Collider other) { }

    /// <summary>Called when a collider enters a trigger volume; <paramref name="own"/> can be either of them.</summary>
    void TriggerEntered(Collider own, Collider other) { }

    void TriggerLeft(Collider own, Collider other) { }
}
