using Duskroll.Battle.View.Hud;

namespace Duskroll.Battle.View.Unused;

/// <summary>Takes others along when it is switched off.</summary>
public sealed class FollowDisable(params SceneObject[] followDisableObj) : Component
{
    protected override void OnDisabled()
    {
        foreach (var item in followDisableObj)
            item.Active = false;
    }
}
