namespace Duskroll.Engine.Models;

/// <summary>Birds that are seen from close by.</summary>
public enum Bird
{
    Drake,
    WhiteDuck,
    Crow,
}
