using Duskroll.Engine.Interface;

namespace Duskroll.Battle.View.Hud;

/// <summary>What a scripted battle ends with, over the overlay. The scene that has one puts it there.</summary>
public class TutorialRewardWindow : Widget
{
    public virtual void Show() => Active = true;
}
