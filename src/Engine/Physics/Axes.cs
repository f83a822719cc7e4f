/*
 * Bit flags that combine with |; All is 1 + 2 + 4.
 */
namespace Duskroll.Engine.Physics;

[Flags]
public enum Axes { None, X = 1, Y = 2, Z = 4, All = 7 }
