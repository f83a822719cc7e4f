namespace Duskroll.Battle.Sim.Bots;

public partial class AIController
{
    public enum DifficultyLevel
    {
        Dummy = 0,
        Easy = 1,
        Medium = 2,
        Hard = 3,
    }

    /// How well a bot plays.
    public readonly record struct GameplayParams
    {
        /// How far it looks for targets, in metres.
        public float VisibilityDistance { get; init; }

        /// It stops for what is this much nearer than it can see.
        public float KeepMovingTolerance { get; init; }

        /// The range of its drive factor, which is drawn for each way.
        public FloatRange SpeedLimits { get; init; }

        /// The range of the time between two shots, in times of the tank's reload time.
        public FloatRange FireRateDelay { get; init; }

        /// The chance that a card it could use is used.
        public float UserPowerUpChance { get; init; }

        /// Seconds of life until it tries its second card.
        public float DelayToUseSecondPowerUp { get; init; }

        /// It never fires a shot that could destroy the local player.
        public bool DontKill { get; init; }

        /// Seconds by which its aim trails behind a moving target.
        public float AimDelay { get; init; }
    }

    /// The second card's delay is drawn anew each time.
    public static GameplayParams GetParamsForDifficulty(DifficultyLevel difficulty)
    {
        var random = Host.Current.Random;
        return difficulty switch
        {
            DifficultyLevel.Dummy or DifficultyLevel.Easy => new GameplayParams
            {
                VisibilityDistance = 40,
                KeepMovingTolerance = 10,
                SpeedLimits = new(0.4f, 0.7f),
                FireRateDelay = new(1.7f, 2),
                UserPowerUpChance = 0.4f,
                DelayToUseSecondPowerUp = random.Range(120f, 160f),
                DontKill = difficulty == DifficultyLevel.Dummy,
                AimDelay = difficulty == DifficultyLevel.Dummy ? 0.6f : 0.5f,
            },
            DifficultyLevel.Medium => new GameplayParams
            {
                VisibilityDistance = 50,
                KeepMovingTolerance = 10,
                SpeedLimits = new(0.4f, 0.9f),
                FireRateDelay = new(1.2f, 1.5f),
                UserPowerUpChance = 0.6f,
                DelayToUseSecondPowerUp = random.Range(60f, 140f),
                AimDelay = 0.3f,
            },
            DifficultyLevel.Hard => new GameplayParams
            {
                VisibilityDistance = 60,
                KeepMovingTolerance = 20,
                SpeedLimits = new(0.7f, 1),
                FireRateDelay = new(1.1f, 1.3f),
                UserPowerUpChance = 0.9f,
                DelayToUseSecondPowerUp = random.Range(60f, 160f),
                AimDelay = 0.16f,
            },
            _ => throw new ArgumentOutOfRangeException(nameof(difficulty)),
        };
    }
}
