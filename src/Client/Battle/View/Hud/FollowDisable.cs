namespace Duskroll.Battle.View.Hud;

/// Takes others along when it is switched off.
public sealed class FollowDisable(params SceneObject[] followDisableObj) : Component
{
    protected override void OnDisabled()
    {
        foreach (var item in followDisableObj)
            item.Active = false;
    }
}
