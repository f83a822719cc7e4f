using Duskroll.Data;

namespace Duskroll.Battle.Sim.Bots;

/// <summary>Holds the conquest area: it drives about in it and stops for nobody. It keeps the end open: whom the area doesn't need hunts
/// and looks for supplies, a side that is far ahead gets careless, and one that is behind pulls itself together.</summary>
public sealed class AIControllerConquest : AIController
{
    private const int SafeLead = 15;

    private DifficultyLevel _usual;

    /// <summary>The area comes first: it takes what lies beside its way.</summary>
    protected override float LootReach => IsSpare ? base.LootReach : 12;

    /// <summary>The others inside are enough without it.</summary>
    private bool IsSpare => NetworkManager.ConquestController is { } area && area.IsInsideArea(MyTankController)
        && area.CountLead(MyTankController.Team) > (Lead > SafeLead ? 0 : 1);

    /// <summary>Points more than the other side.</summary>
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

    protected override void Process()
    {
        Difficulty = Lead switch
        {
            > SafeLead when _usual > DifficultyLevel.Easy => _usual - 1,
            < -SafeLead when _usual < DifficultyLevel.Hard => _usual + 1,
            _ => _usual,
        };
        base.Process();
    }

    protected override Vector3 FindRandomTarget() => NetworkManager.ConquestController?.RandomPoint() ?? Vector3.Zero;

    protected override bool StopsForTankTarget() => false;

    /// <summary>Cover lies outside of the area: a bot that is hit gets out of the way and stays in, as long as it is needed
    /// there.</summary>
    protected override void Evade(TankController attacker)
    {
        if (IsSpare)
            base.Evade(attacker);
        else
            MoveToRandomTarget();
    }
}
