using Duskroll.Battle.Sim.Bots;

namespace Duskroll.Benchmark;

/// <summary>How well a simulated person plays.</summary>
internal sealed record Skill(string Name)
{
    public static IReadOnlyList<Skill> All { get; } =
    [
        new("never played")
        {
            Reaction = 2, AimError = 7, AimSettling = 2, AimDelay = 0.8f, Hesitation = 2.5f, Collisions = 0.35f, GoalChance = 0.5f,
            Sight = AIController.DifficultyLevel.Easy,
        },
        new("middling")
        {
            Reaction = 0.6f, AimError = 1.5f, AimSettling = 0.6f, AimDelay = 0.25f, Hesitation = 0.6f, Collisions = 0.05f,
            GoalChance = 0.8f, TakesCover = true, Sight = AIController.DifficultyLevel.Medium,
        },
        new("good")
        {
            Reaction = 0.35f, AimError = 0.5f, AimSettling = 0.35f, AimDelay = 0.12f, Hesitation = 0.25f, GoalChance = 1,
            TakesCover = true, Flanks = true, Sight = AIController.DifficultyLevel.Hard,
        },
    ];

    /// <summary>Seconds from the first sight of an enemy until the person aims at him.</summary>
    public float Reaction { get; init; }

    /// <summary>Standard deviation of the settled aim in degrees; four times as much at first.</summary>
    public float AimError { get; init; }

    /// <summary>Seconds in which the aim settles.</summary>
    public float AimSettling { get; init; }

    /// <summary>Seconds by which the aim lags behind a moving target.</summary>
    public float AimDelay { get; init; }

    /// <summary>Maximum delay of a shot that could be fired, in seconds.</summary>
    public float Hesitation { get; init; }

    /// <summary>Share of the time in which the person drives straight on, whatever is in the way.</summary>
    public float Collisions { get; init; }

    /// <summary>Chance that the next destination is the mode's flag or area.</summary>
    public float GoalChance { get; init; }

    public bool TakesCover { get; init; }

    /// <summary>True when the person drives behind an enemy while firing.</summary>
    public bool Flanks { get; init; }

    /// <summary>The bots that see as far and use their cards as often.</summary>
    public AIController.DifficultyLevel Sight { get; init; }
}
