namespace Duskroll.Battle.View.Effects;

/// <summary>A smoke cloud over a blinded tank. Returns itself to its pool through the callback.</summary>
public sealed class BlindnessEffectClass : Component
{
    private float _life;
    private Action<BlindnessEffectClass>? _callBack;

    public void StartLife(float life, Action<BlindnessEffectClass> callBack)
    {
        (_life, _callBack) = (life + 1, callBack);
        Active = true;
    }

    /// <summary>Ends the cloud before its time. Does nothing when it is already back in its pool.</summary>
    public void EndLife()
    {
        if (_life <= 0)
            return;
        (_life, Active) = (0, false);
        _callBack?.Invoke(this);
    }

    protected override void OnPhysicsStep()
    {
        if (_life > Clock.PhysicsDelta)
            _life -= Clock.PhysicsDelta;
        else
            EndLife();
    }
}
