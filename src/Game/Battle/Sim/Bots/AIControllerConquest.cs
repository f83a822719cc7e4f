using Duskroll.Data;

namespace Duskroll.Battle.Sim.Bots;

/// <summary>Defends the conquest area without stopping for targets. To keep matches close, bots that the area doesn't need hunt and collect
/// items, and their skill depends on the score: lower when far ahead, higher when behind.</summary>
public sealed class AIControllerConquest : AIController
{
    private const int SafeLead = 15;

    private DifficultyLevel _usual;

    /// <summary>Short detours only while the area needs this bot.</summary>
    protected override float LootReach => IsSpare ? base.LootReach : 12;

    /// <summary>True when the team holds the area without this bot.</summary>
    private bool IsSpare => NetworkManager.ConquestController is { } area && area.IsInsideArea(MyTankController)
        && area.CountLead(MyTankController.Team) > (Lead > SafeLead ? 0 : 1);

    /// <summary>Score difference to the other team.</summary>
    private int Lead
    {
        get
        {
            var (a, b) = (NetworkManager.TeamScores.GetValueOrDefault(GameTeam.A), NetworkManager.TeamScores.GetValueOrDefault(GameTeam.B));
            return MyTankController.Team == GameTeam.A ? a - b : b - a;
        }
    }

    protected override void OnStart()
    {
        _usual = Difficulty;
        base.OnStart();
    }

    protected override void OnFrame()
    {
        Difficulty = Lead switch
        {
            > SafeLead when _usual > DifficultyLevel.Easy => _usual - 1,
            < -SafeLead when _usual < DifficultyLevel.Hard => _usual + 1,
            _ => _usual,
        };
        base.OnFrame();
    }

    protected override Vector3 FindRandomTarget() => NetworkManager.ConquestController?.RandomPoint() ?? Vector3.Zero;

    protected override bool StopsForTankTarget() => false;

    /// <summary>Evades within the area while it is needed there, since cover lies outside.</summary>
    protected override void Evade(TankController attacker)
    {
        if (IsSpare)
            base.Evade(attacker);
        else
            MoveToRandomTarget();
    }
}
