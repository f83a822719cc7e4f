using Duskroll.Data;

namespace Duskroll.Battle.Sim.Bots;

/// Holds the conquest area: it drives about in it and stops for nobody. It keeps the end open: whom the area doesn't need hunts and
/// looks for supplies, a side that is far ahead gets careless, and one that is behind pulls itself together.
public sealed class AIControllerConquest : AIController
{
    private const int SafeLead = 15;

    private DifficultyLevel _usual;

    /// The area comes first: it takes what lies beside its way.
    protected override float LootReach => IsSpare ? base.LootReach : 12;

    /// The others inside are enough without it.
    private bool IsSpare => NetworkManager.ConquestController is { } area && area.IsInsideArea(MyTankController)
        && area.CountLead(MyTankController.Team) > (Lead > SafeLead ? 0 : 1);

    /// Points more than the other side.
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

    /// Cover lies outside of the area: a bot that is hit gets out of the way and stays in, as long as it is needed there.
    protected override void Evade(TankController attacker)
    {
        if (IsSpare)
            base.Evade(attacker);
        else
            MoveToRandomTarget();
    }
}
