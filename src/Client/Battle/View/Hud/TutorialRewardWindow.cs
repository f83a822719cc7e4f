using Duskroll.Engine.Interface;

namespace Duskroll.Battle.View.Hud;

/// <summary>Final window of an onboarding battle, created by its scene.</summary>
public class TutorialRewardWindow : Widget
{
    public virtual void Show() => Active = true;

    /// <summary>Leaves the battle with the reward, as the window's own button does.</summary>
    public virtual void Collect()
    {
    }
}
