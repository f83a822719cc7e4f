namespace Duskroll.Core;

/// What the player is told of a tank's attributes.
public enum UIAttrType { Armor, Attack, FireSpeed, Movement }
