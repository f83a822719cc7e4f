using Duskroll.Engine.Models;
using Duskroll.Players;
using Duskroll.Ui.Widgets;

namespace Duskroll.Battle.View;

/// The player's tank as he drives it, for wherever it is to be looked at.
public static class OwnTank
{
    extension(ModelView view)
    {
        /// Stands it there in its paint; none when it has no model.
        public TankModel? ShowOwnTank()
        {
            view.Model = null;
            if (App.UserProfile?.EquippedTank is not { GaragePrefab.Guid: { } name } tank || view.Host.Get<Templates>().Find(name)?.Make() is not { } made)
                return null;
            view.Model = made;
            if (made.GetBelow<TankVisualCustoms>() is { } customs)
            {
                customs.ApplyPattern(tank.EquippedPattern);
                customs.ApplyDecal(tank.EquippedDecal);
            }
            return made.GetBelow<TankModel>();
        }
    }
}
