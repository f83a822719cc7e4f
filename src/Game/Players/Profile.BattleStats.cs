namespace Duskroll.Players;

public partial class Profile
{
    /// <summary>Totals of all battles of a player.</summary>
    public record struct BattleStats(
        int Battles, int Wins, int Loses, int Kills, int Deaths, int ShotsFired, int ShotsHit, int DistanceDriven, int Score)
    {
        /// <summary>Number of battles fought. Unlike <see cref="Battles"/>, one that counts twice for the level counts once.</summary>
        public readonly int Fought => Wins + Loses;

        public override readonly string ToString() =>
            $"{typeof(BattleStats).FullName} [Battles={Battles}, Wins={Wins}, Loses={Loses}, Kills={Kills}, Deaths={Deaths}, "
            + $"ShotsFired={ShotsFired}, ShotsHit={ShotsHit}, DistanceDriven={DistanceDriven}, Score={Score}]";
    }
}
