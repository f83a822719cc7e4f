using Duskroll.Data.Modifiers;

namespace Duskroll.Data;

/// <summary>A card that damages enemies.</summary>
[RecordFolder("cards/attack")]
public sealed class AttackCardData : PowerUpCardData
{
    private float _animDelay = 3;
    private float _time;
    private float _areaRadius;
    private float _damageIncrease;
    private float _damageMultiplier;

    public override Type CardType => Type.Attack;

    /// <summary>Delay of the strike, in seconds.</summary>
    public float AnimDelay => _animDelay;

    public override float AreaRadius => _areaRadius;

    public float DamageIncrease => _damageIncrease;

    public float DamageMultiplier => _damageMultiplier;

    /// <summary>Returns 0 for instant strikes, which have only the delay.</summary>
    public override float GetTime(ScaleBias modifier) => Maths.Approximately(_time, 0) ? 0 : (_time * modifier) + AnimDelay;
}
