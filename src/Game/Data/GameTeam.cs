/*
 * Sides of a match; an unset value is A, not None, because A is 0.
 */
namespace Duskroll.Data;

public enum GameTeam
{
    A = 0,
    B = 1,
    None = 4,
}
