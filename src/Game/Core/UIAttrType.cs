namespace Duskroll.Core;

/// <summary>The tank attributes that players see.</summary>
public enum UIAttrType { Armor, Attack, FireSpeed, Movement }
