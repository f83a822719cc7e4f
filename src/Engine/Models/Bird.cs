namespace Duskroll.Engine.Models;

/// Birds that one meets near by.
public enum Bird
{
    Drake,
    WhiteDuck,
    Crow,
}
