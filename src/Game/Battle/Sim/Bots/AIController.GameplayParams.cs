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

    /// <summary>Parameters of a bot's skill.</summary>
    public readonly record struct GameplayParams
    {
        /// <summary>Maximum distance of targets in metres.</summary>
        public float VisibilityDistance { get; init; }

        /// <summary>The bot keeps driving until a target is this many metres closer than <see cref="VisibilityDistance"/>.</summary>
        public float KeepMovingTolerance { get; init; }

        /// <summary>Range of the random speed factor for each path.</summary>
        public FloatRange SpeedLimits { get; init; }

        /// <summary>Range of the time between shots, as a factor of the reload time.</summary>
        public FloatRange FireRateDelay { get; init; }

        /// <summary>Chance that the bot uses a card when it could.</summary>
        public float UserPowerUpChance { get; init; }

        /// <summary>Seconds of life, over the whole battle, before the second card is used.</summary>
        public float DelayToUseSecondPowerUp { get; init; }

        /// <summary>True when the bot never fires a shot that could destroy the local player.</summary>
        public bool DontKill { get; init; }

        /// <summary>Seconds by which the aim lags behind a moving target.</summary>
        public float AimDelay { get; init; }
    }

    /// <summary>The second card's delay is random.</summary>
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
