using Duskroll.Data;
namespace Duskroll.Battle.Net.Modes;

/// Knows who holds the conquest area.
public interface IConquestController
{
    /// None while nobody does.
    GameTeam ScoringTeam { get; }
}
