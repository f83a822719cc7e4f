using Duskroll.Data;
namespace Duskroll.Battle.Net.Modes;

/// <summary>Knows who holds the conquest area.</summary>
public interface IConquestController
{
    /// <summary>None while nobody does.</summary>
    GameTeam ScoringTeam { get; }
}
