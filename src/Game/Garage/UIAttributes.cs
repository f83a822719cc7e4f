/*
 * Reduces a tank's detailed attributes to four comparable figures, and also adds up power straight
 * from the raw attributes.
 */
using Duskroll.Data;

namespace Duskroll.Garage;

/// <summary>The attributes that players compare between tanks.</summary>
public sealed record UIAttributes(int Armor, int Attack, float FireSpeed, float Movement)
{
    /// <summary>Overall strength of a tank.</summary>
    public int Power => Armor + Attack;

    /// <summary>
    /// Movement grows with force and falls with friction and mass: twice the mass gives half the
    /// movement. Mass and friction must not be zero, as they form the divisor.
    /// </summary>
    public static UIAttributes FromTankAttributes(float mass, TankData.Attributes attr) => new(
        attr.TotalEnergy, attr.BaseDamage, attr.RoundsPerMinute, attr.Force * TankData.SpeedToMovement / (attr.ForwardFriction * mass));

    public float GetAttributeValue(UIAttrType type) => type switch
    {
        UIAttrType.Armor => Armor,
        UIAttrType.Attack => Attack,
        UIAttrType.FireSpeed => FireSpeed,
        UIAttrType.Movement => Movement,
        _ => 0,
    };

    /// <summary>
    /// Same sum as Power without building a record: energy 900 and damage 250 give 1150. Change
    /// both together.
    /// </summary>
    public static int TankPower(TankData.Attributes attributes) => attributes.TotalEnergy + attributes.BaseDamage;

    public static int BaseTankPower(TankData.Item tank) => TankPower(tank.BaseAttributes);

    public static int MaxTankPower(TankData.Item tank) => TankPower(tank.MaxedAttributes);
}
