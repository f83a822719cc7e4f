using Duskroll.Data;
namespace Duskroll.Battle.Net.Modes;

public interface IConquestController
{
    /// <summary>The team that holds the area, or None.</summary>
    GameTeam ScoringTeam { get; }
}
