using Duskroll.Data;
using Duskroll.Engine.Models;
using Duskroll.Garage;
using Duskroll.Players;
using Duskroll.Ui.Widgets;

namespace Duskroll.Battle.View;

/// <summary>The player's tank as he drives it, for wherever it is to be looked at.</summary>
public static class OwnTank
{
    extension(ModelView view)
    {
        /// <summary>Stands it there in its paint; none when it has no model.</summary>
        public TankModel? ShowOwnTank() => App.UserProfile?.EquippedTank is { } tank
            ? view.Show(tank, tank.EquippedPattern, tank.EquippedDecal)
            : view.Show(null, null, null);

        /// <summary>Anybody's tank, as he drives it.</summary>
        public TankModel? ShowTankOf(Profile profile) =>
            profile == App.UserProfile
                ? view.ShowOwnTank()
                : view.Show(profile.EquippedTank, profile.EquippedPattern, profile.EquippedDecal);

        private TankModel? Show(TankData.Item? tank, TankPatternData.Item? pattern, TankDecalData.Item? decal)
        {
            view.Model = null;
            if (tank?.GaragePrefab?.Guid is not { } name || view.Host.Get<Templates>().Find(name)?.Make() is not { } made)
                return null;
            view.Model = made;
            if (made.GetBelow<TankVisualCustoms>() is { } customs)
            {
                customs.ApplyPattern(pattern);
                customs.ApplyDecal(decal);
            }
            var model = made.GetBelow<TankModel>();
            model?.ShowUpgrades(tank);
            return model;
        }
    }

    extension(TankModel model)
    {
        /// <summary>Lets it look as far upgraded as a tank is.</summary>
        public void ShowUpgrades(TankData.Item tank)
        {
            Host.Current.Get<ModelKit>().Fit(model, new(
                Of(TankData.PartName.Muzzle), Of(TankData.PartName.Turret), Of(TankData.PartName.Chassis), Of(TankData.PartName.Engine),
                Of(TankData.PartName.Track)));

            float Of(TankData.PartName part) => (float)tank.PartsUpgrades[part] / Math.Max(1, tank.PartsUpgrades.GetMaxLevel(part));
        }
    }
}
