namespace Duskroll.Services.Unused;

/// <summary>Shows one of two objects, depending on whether an A/B test is enabled.</summary>
public sealed class ABTestController(string testName, SceneObject? controlGroup, SceneObject? testGroup) : Component
{
    protected override void OnEnabled()
    {
        var enabled = ABTestManager.GetConfig<ABTestManager.Config>(testName).Enabled;
        controlGroup?.Active = !enabled;
        testGroup?.Active = enabled;
    }
}
