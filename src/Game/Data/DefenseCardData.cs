/*
 * Holds the values of defence cards, including the shield's armour, and supplies the type, radius
 * and duration that the base card class asks for.
 */
using Duskroll.Data.Modifiers;

namespace Duskroll.Data;

/// <summary>A card that protects or repairs tanks.</summary>
[RecordFolder("cards/defence")]
public sealed class DefenseCardData : PowerUpCardData
{
    private ShieldProtection _shield;
    private float _time;
    private float _areaRadius;
    private float _healthRecoverFraction;
    private float _hitTimePenalty;
    private bool _cleanDebuff;

    public override Type CardType => Type.Defense;

    public ShieldProtection Shield => _shield;

    public override float AreaRadius => _areaRadius;

    public float HealthRecoverFraction => _healthRecoverFraction;

    public float HitTimePenalty => _hitTimePenalty;

    public bool CleanDebuff => _cleanDebuff;

    /// <summary>
    /// No delay is added, unlike for attack cards: a time of 10 scaled by 1.5 gives 15.
    /// </summary>
    public override float GetTime(ScaleBias modifier) => _time * modifier;

    public readonly struct ShieldProtection
    {
        private readonly float _percent;
        /// <summary>
        /// False by default, so a shield with no values set has the maximum armour and its
        /// percentage is ignored.
        /// </summary>
        private readonly bool _penetrable;

        /// <summary>Infinite for a shield that can't be penetrated.</summary>
        public float Armor => _penetrable ? _percent : float.MaxValue;
    }
}
