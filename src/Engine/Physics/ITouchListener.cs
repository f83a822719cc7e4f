namespace Duskroll.Engine.Physics;

/// <summary>A component that hears when colliders of its object meet others. It is told on the collider's own object and on the
/// object of the body that the collider belongs to, also while the component is switched off. Whatever began also
/// ends, be it that the other collider was destroyed: ask <c>Exists()</c> then.</summary>
public interface ITouchListener
{
    /// <summary>Two solid colliders met.</summary>
    void ContactBegan(Collider own, Collider other) { }

    void ContactEnded(Collider own, Collider other) { }

    /// <summary>A collider came into a trigger volume; either of both can be the own one.</summary>
    void TriggerEntered(Collider own, Collider other) { }

    void TriggerLeft(Collider own, Collider other) { }
}
