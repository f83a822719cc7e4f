namespace Duskroll.Battle.Sim.Bots;

/// Holds the conquest area: it drives about in it and stops for nobody.
public sealed class AIControllerConquest : AIController
{
    /// The area comes first: it takes what lies beside its way.
    protected override float LootReach => 12;

    protected override Vector3 FindRandomTarget() => NetworkManager.ConquestController?.RandomPoint() ?? Vector3.Zero;

    protected override bool StopsForTankTarget() => false;

    /// Cover lies outside of the area: a bot that is hit gets out of the way and stays in.
    protected override void Evade(TankController attacker) => MoveToRandomTarget();
}
