using Duskroll.Battle.View.Hud;

namespace Duskroll.Battle.View.Unused;

/// <summary>Deactivates other objects when it is disabled.</summary>
public sealed class FollowDisable(params SceneObject[] followDisableObj) : Component
{
    protected override void OnDisabled()
    {
        foreach (var item in followDisableObj)
            item.Active = false;
    }
}
