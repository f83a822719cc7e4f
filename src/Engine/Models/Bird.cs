namespace Duskroll.Engine.Models;

/// <summary>Birds that one meets near by.</summary>
public enum Bird
{
    Drake,
    WhiteDuck,
    Crow,
}
