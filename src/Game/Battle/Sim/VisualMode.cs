/*
 * Gives the two visual modes fixed numbers, with Base as the default value.
 */
namespace Duskroll.Battle.Sim;

public enum VisualMode
{
    Base = 0,
    Cloak = 1,
}
