namespace Duskroll.Core;

/// <summary>What the player is told of a tank's attributes.</summary>
public enum UIAttrType { Armor, Attack, FireSpeed, Movement }
