/*
 * Fills a model view with a player's tank. ShowOwnTank and ShowTankOf choose tank, pattern and
 * decal, and both end in Show, which builds the model, paints it and has ShowUpgrades fit its
 * parts. The local player's paint is read from the equipped tank, that of others from their
 * profile.
 */
using Duskroll.Data;
using Duskroll.Engine.Models;
using Duskroll.Garage;
using Duskroll.Players;
using Duskroll.Ui.Widgets;

namespace Duskroll.Battle.View;

/// <summary>Shows players' tanks with their paint and upgrades in a <see cref="ModelView"/>.</summary>
public static class OwnTank
{
    extension(ModelView view)
    {
        /// <summary>Shows the local player's tank; returns null when it has no model.</summary>
        public TankModel? ShowOwnTank() => App.UserProfile?.EquippedTank is { } tank
            ? view.Show(tank, tank.EquippedPattern, tank.EquippedDecal)
            : view.Show(null, null, null);

        /// <summary>Shows the tank of any player.</summary>
        public TankModel? ShowTankOf(Profile profile) =>
            profile == App.UserProfile
                ? view.ShowOwnTank()
                : view.Show(profile.EquippedTank, profile.EquippedPattern, profile.EquippedDecal);

        private TankModel? Show(TankData.Item? tank, TankPatternData.Item? pattern, TankDecalData.Item? decal)
        {
            // Cleared first, so that a missing tank or template leaves the view empty instead of
            // showing the previous tank.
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
            // Null here means that the object has no TankModel; it is on display all the same.
            return model;
        }
    }

    extension(TankModel model)
    {
        /// <summary>Fits the model's parts to the tank's upgrades.</summary>
        public void ShowUpgrades(TankData.Item tank)
        {
            Host.Current.Get<ModelKit>().Fit(model, new(
                Of(TankData.PartName.Muzzle), Of(TankData.PartName.Turret), Of(TankData.PartName.Chassis), Of(TankData.PartName.Engine),
                Of(TankData.PartName.Track)));

            // Share of the highest level: 3 of 6 gives 0.5. The cast keeps the fraction, and the
            // minimum of 1 prevents a division by zero for a part without levels.
            float Of(TankData.PartName part) => (float)tank.PartsUpgrades[part] / Math.Max(1, tank.PartsUpgrades.GetMaxLevel(part));
        }
    }
}
