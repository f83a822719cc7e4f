using System.Globalization;
using Duskroll.Players;

namespace Duskroll.Events;

// Rewards for total payments during an activity.
public sealed partial class Activity
{
    /// <summary>Excludes versions of the game that are too old.</summary>
    public bool IsAccRechargeActivityInTime =>
        totalRechargeActivity is { } activity && GetVersionInt(Participant?.GameVersion) >= GetVersionInt(activity.version)
            && IsOn(activity);

    public bool IsAccRechargeActivity => IsAccRechargeActivityInTime && App.UserProfile is { CurrentAccRecharge.isFake: false };

    public DateTime AccRechargeActivityEndTime => EndOf(totalRechargeActivity);

    /// <summary>The highest step reached by the player's payments, as an amount of money; 0 for none.</summary>
    public float GetAccumulativeActivityLevel()
    {
        if (!IsAccRechargeActivity)
            return 0;
        var profile = App.UserProfile!;
        var total = Number(profile.CurrentAccRecharge.totalRecharge);
        return (profile.AvailableAccRechargePoolData?.contents ?? []).Select(step => Number(step.target))
            .LastOrDefault(target => total >= target);

        static float Number(string? text) =>
            float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var number) ? number : 0;
    }

    /// <summary>Comparable number for a version, so that 1.2.10 is higher than 1.2.3.</summary>
    public static int GetVersionInt(string? version) =>
        int.TryParse(
            string.Concat((version ?? "").Split('.').Select(part => part.PadLeft(3, '0'))), CultureInfo.InvariantCulture, out var number)
            ? number
            : 0;
}
