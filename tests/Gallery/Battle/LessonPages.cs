using Duskroll.Battle.Sim;
using Duskroll.Battle.View.Onboarding;
using Duskroll.Battle.View.Unused;

namespace Duskroll.Gallery.Battle;

/// <summary>The two tutorial lessons that the game itself doesn't start: scripts in an ordinary battle.</summary>
internal abstract class LessonPage : BattlePage
{
    private bool _began;

    public override float ShotAfter => 8;

    protected override void Act(float time, TankController player)
    {
        if (_began || time < 3)
            return;
        _began = true;
        Begin(player.Host.Scenes.Current);
    }

    protected abstract void Begin(Scene scene);
}

/// <summary>A race against the clock in which each move scores a point.</summary>
internal sealed class ArenaLessonPage : LessonPage
{
    public override string Name => "battle/lesson-arena";

    protected override void Begin(Scene scene)
    {
        var lesson = scene.Add(new OnboardingFlowArena());
        lesson.MovedEvent = lesson.IncrementScore;
        lesson.After(0.1f, lesson.StartGameTime);
        lesson.After(0.2f, lesson.StartCheckMove);
    }
}

/// <summary>The turret is held at the left until the player releases it.</summary>
internal sealed class InvertedLessonPage : LessonPage
{
    public override string Name => "battle/lesson-turret";

    protected override void Begin(Scene scene)
    {
        var lesson = scene.Add(new OnboardingFlowInverted());
        lesson.AngleReachedEvent = () => lesson.After(2, lesson.PlayerTankLookForward);
        lesson.After(0.5f, () => scene.Host.Scenes.Find<InputController>()!.ForceInput(-50, false));
    }
}
