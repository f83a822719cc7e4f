using Duskroll.Data;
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
            var model = made.GetBelow<TankModel>();
            model?.ShowUpgrades(tank);
            return model;
        }
    }

    extension(TankModel model)
    {
        /// Lets it look as far upgraded as a tank is.
        public void ShowUpgrades(TankData.Item tank)
        {
            Host.Current.Get<ModelKit>().Fit(model, new(
                Of(TankData.PartName.Muzzle), Of(TankData.PartName.Turret), Of(TankData.PartName.Chassis), Of(TankData.PartName.Engine), Of(TankData.PartName.Track)));

            float Of(TankData.PartName part) => (float)tank.PartsUpgrades[part] / Math.Max(1, tank.PartsUpgrades.GetMaxLevel(part));
        }
    }
}
