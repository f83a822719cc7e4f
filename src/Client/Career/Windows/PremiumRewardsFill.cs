/*
 * Rewrites its sentence whenever the label is enabled, from the two multipliers in the user
 * profile, each turned into a whole percentage: 1.25 is shown as 25.
 */
using Duskroll.Engine.Interface;
using Duskroll.Players;

namespace Duskroll.Career.Windows;

/// <summary>One sentence on the benefits of VIP.</summary>
public sealed class PremiumRewardsFill() : Label(Look.Small with { Size = 21, Color = Look.Gold })
{
    protected override void OnEnabled()
    {
        base.OnEnabled();
        var data = App.UserProfileData;
        Text = Texts.PremiumBenefits.GetLocalized(Percent(data.BattleRewardMultiplier), Percent(data.UpgradeSpeedMultiplier));
    }

    private static string Percent(float multiplier) => $"{Math.Round((multiplier - 1) * 100):0}";
}
